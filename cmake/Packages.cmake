# Everything that Debian gives us, behind one name.
find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
pkg_check_modules(DEBIAN REQUIRED IMPORTED_TARGET
  sdl2 SDL2_image SDL2_mixer freetype2 harfbuzz icu-uc icu-i18n libcurl libcrypto libssl simdjson pugixml sqlite3 glu
  box2d libnotify vorbisfile libwebsockets)

add_library(packages INTERFACE)
target_link_libraries(packages INTERFACE PkgConfig::DEBIAN Threads::Threads)
target_include_directories(packages INTERFACE ${CMAKE_SOURCE_DIR})
target_compile_features(packages INTERFACE cxx_std_20)
# Field tables take offsets of members in classes with virtual functions; clang lays those out as we need them.
target_compile_options(packages INTERFACE -Wall -Wextra -Wno-invalid-offsetof -Wno-missing-field-initializers)
if(REZURIV_WARNINGS_ARE_ERRORS)
  target_compile_options(packages INTERFACE -Werror)
endif()
if(REZURIV_CHECKED)
  set(checks -fsanitize=address,undefined -fno-sanitize=null,alignment -fno-sanitize-recover=undefined)
  target_compile_options(packages INTERFACE ${checks} -fno-omit-frame-pointer)
  target_link_options(packages INTERFACE ${checks})
endif()
