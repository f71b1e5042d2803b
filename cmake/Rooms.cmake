# A room is a folder of the house: an object library that finds its own sources, and one test program.
# Object libraries, because a static one would lose each class that only layouts name.

set_property(GLOBAL PROPERTY ROOMS "")

# A second word is added to the library's name, where a program bears the folder's.
function(room folder)
  string(REPLACE "/" "_" name ${folder})
  set(library ${name}${ARGV1})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(sources)
    add_library(${library} OBJECT ${sources})
    target_link_libraries(${library} PUBLIC packages)
    set_property(GLOBAL APPEND PROPERTY ROOMS ${library})
  endif()
  get_property(below GLOBAL PROPERTY ROOMS)

  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(tests)
    # A whole game inside a test needs every room of the engine.
    if(folder MATCHES "^(game/|localserver|engine/host)")
      file(GLOB support CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/*.cpp)
    else()
      set(support ${CMAKE_SOURCE_DIR}/tests/support/main.cpp)
    endif()
    add_executable(test_${name} ${tests} ${support})
    target_link_libraries(test_${name} PRIVATE ${below} packages GTest::gtest GTest::gmock)
    # The tests of a large room run in several processes side by side.
    list(LENGTH tests files)
    math(EXPR shares "(${files} + 7) / 8")
    foreach(share RANGE 1 ${shares})
      math(EXPR index "${share} - 1")
      add_test(NAME "${folder} ${share}/${shares}" COMMAND test_${name} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
      set_tests_properties("${folder} ${share}/${shares}" PROPERTIES TIMEOUT 600
        ENVIRONMENT "GTEST_TOTAL_SHARDS=${shares};GTEST_SHARD_INDEX=${index}")
    endforeach()
  endif()
endfunction()

# A program of all rooms. Its folder holds main.cpp, or is a folder of its own sources.
function(program name folder)
  if(EXISTS ${CMAKE_SOURCE_DIR}/${folder}.cpp)
    set(sources ${CMAKE_SOURCE_DIR}/${folder}.cpp)
  else()
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  endif()
  if(sources)
    get_property(rooms GLOBAL PROPERTY ROOMS)
    add_executable(${name} ${sources})
    target_link_libraries(${name} PRIVATE ${rooms} packages)
  endif()
endfunction()

function(benchmarks)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/benchmarks/*.cpp)
  if(sources)
    get_property(rooms GLOBAL PROPERTY ROOMS)
    add_executable(benchmarks EXCLUDE_FROM_ALL ${sources})
    target_link_libraries(benchmarks PRIVATE ${rooms} packages benchmark::benchmark_main)
  endif()
endfunction()
