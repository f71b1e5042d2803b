# A room is a folder of the house: a library that finds its own sources, and one test program.

set_property(GLOBAL PROPERTY ROOMS "")

function(test_support name header)
  add_library(${name} OBJECT EXCLUDE_FROM_ALL ${ARGN})
  target_link_libraries(${name} PUBLIC packages GTest::gtest GTest::gmock)
  use_precompiled(${name} ${header})
endfunction()

file(GLOB game_support CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/support/*.cpp)
list(FILTER game_support EXCLUDE REGEX "/main\\.cpp$")
test_support(support_main engine_tests tests/support/main.cpp)
test_support(support_game game_tests ${game_support})

# The tests in tests/FOLDER, linked with the rooms named so far.
function(room_tests folder)
  file(GLOB_RECURSE tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
  if(NOT tests)
    return()
  endif()
  string(REPLACE "/" "_" program test_${folder})
  get_property(below GLOBAL PROPERTY ROOMS)
  add_executable(${program} ${tests})
  target_link_libraries(${program} PRIVATE support_main ${below} ${ARGN})
  if(folder MATCHES "^engine/")
    use_precompiled(${program} engine_tests)
  else()
    use_precompiled(${program} game_tests)
  endif()
  # A whole game inside a test needs every room of the engine.
  if(NOT folder MATCHES "^engine/" OR folder STREQUAL "engine/host")
    target_link_libraries(${program} PRIVATE support_game)
  endif()

  # The tests of a large room run in several processes side by side.
  list(LENGTH tests files)
  math(EXPR shares "(${files} + 3) / 4")
  foreach(share RANGE 1 ${shares})
    math(EXPR index "${share} - 1")
    add_test(NAME "${folder} ${share}/${shares}" COMMAND ${program} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    set_tests_properties("${folder} ${share}/${shares}" PROPERTIES TIMEOUT 600
      ENVIRONMENT "GTEST_TOTAL_SHARDS=${shares};GTEST_SHARD_INDEX=${index}")
  endforeach()
endfunction()

# A second word is added to the library's name, where a program bears the folder's.
function(room folder)
  string(REPLACE "/" "_" library ${folder}${ARGV1})
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  if(sources)
    if(folder MATCHES "^game/")
      room_library(${library} game ${sources})
    else()
      room_library(${library} standard ${sources})
    endif()
    set_property(GLOBAL APPEND PROPERTY ROOMS ${library})
  endif()
  room_tests(${folder})
endfunction()

# A program of the rooms named so far. Further words are defined for its main file.
function(program name main)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  add_executable(${name} ${main})
  target_compile_definitions(${name} PRIVATE ${ARGN})
  target_link_libraries(${name} PRIVATE ${rooms} packages)
endfunction()

function(benchmarks)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/benchmarks/*.cpp)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  add_executable(benchmarks EXCLUDE_FROM_ALL ${sources})
  use_precompiled(benchmarks game)
  target_link_libraries(benchmarks PRIVATE ${rooms} localserver_room packages benchmark::benchmark)
endfunction()
