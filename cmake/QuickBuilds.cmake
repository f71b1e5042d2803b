# What keeps compiling short.
#   checked build: -O0 and a shared library a room, so that an edit relinks one room. A missing definition shows when a
#                  test starts, not when it links.
#   release build: -O2 in batches of eight files. Private names of one folder can clash here only.
#   both:          precompiled headers of the standard library and the engine. An edit of one rebuilds the whole game.

# ccache must find a precompiled header again in another clone: neither its time nor a whole path may be part of a command.
set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
add_compile_options("SHELL:-Xclang -fno-pch-timestamp")

# cmake/pch/NAME.h, read once for many files. Its users are compiled at the same level of optimisation.
function(precompiled name level)
  file(CONFIGURE OUTPUT pch_${name}.cpp CONTENT "")
  add_library(pch_${name} OBJECT EXCLUDE_FROM_ALL ${CMAKE_BINARY_DIR}/pch_${name}.cpp)
  target_link_libraries(pch_${name} PRIVATE packages ${ARGN})
  target_compile_options(pch_${name} PRIVATE ${level})
  target_precompile_headers(pch_${name} PRIVATE <cmake/pch/${name}.h>)
  set_target_properties(pch_${name} PROPERTIES LEVEL "${level}")
  # The file holds this clone's path, so ccache is given this in its place. It still reads each header that is in it.
  file(CONFIGURE OUTPUT CMakeFiles/pch_${name}.dir/cmake_pch.hxx.pch.sum CONTENT "${name}")
endfunction()

function(use_precompiled target name)
  get_target_property(level pch_${name} LEVEL)
  target_compile_options(${target} PRIVATE ${level} "SHELL:-Xclang -include -Xclang cmake/pch/${name}.h")
  target_precompile_headers(${target} REUSE_FROM pch_${name})
endfunction()

# Replaces a list of sources by batches. A batch holds files of one folder, so a new file disturbs no other folder.
# CMake's own batches name their files by whole paths, which no other clone would find in the cache.
function(batch variable)
  foreach(source ${${variable}})
    file(RELATIVE_PATH source ${CMAKE_SOURCE_DIR} ${source})
    cmake_path(GET source PARENT_PATH folder)
    list(LENGTH in_${folder} count)
    list(APPEND in_${folder} ${source})
    math(EXPR number "${count} / 8")
    list(APPEND batches batches/${folder}/${number}.cpp)
    string(APPEND text_batches/${folder}/${number}.cpp "#include \"${source}\"\n")
  endforeach()
  list(REMOVE_DUPLICATES batches)
  foreach(batch ${batches})
    file(CONFIGURE OUTPUT ${batch} CONTENT "${text_${batch}}")
  endforeach()
  list(TRANSFORM batches PREPEND ${CMAKE_BINARY_DIR}/)
  set(${variable} ${batches} PARENT_SCOPE)
endfunction()

# The library of a room. Never a static one, which would lose each class that only layouts name.
function(room_library name header)
  set(sources ${ARGN})
  if(REZURIV_CHECKED)
    add_library(${name} SHARED ${sources})
  else()
    batch(sources)
    add_library(${name} OBJECT ${sources})
  endif()
  # Its commands must equal those of the precompiled header.
  set_target_properties(${name} PROPERTIES DEFINE_SYMBOL "" POSITION_INDEPENDENT_CODE OFF)
  use_precompiled(${name} ${header})
  target_link_libraries(${name} PUBLIC packages)
endfunction()

if(REZURIV_CHECKED)
  add_compile_options(-fPIC)
  add_link_options(-Wl,-Bsymbolic-functions,-z,now)
  set(CMAKE_LINK_DEPENDS_NO_SHARED ON)
  precompiled(standard -O1)  # the engine and the server: every test runs through them
  precompiled(game -O0)
else()
  precompiled(standard -O2)
  precompiled(game -O2)
endif()
precompiled(engine_tests -O0 GTest::gtest GTest::gmock)
precompiled(game_tests -O0 GTest::gtest GTest::gmock)
