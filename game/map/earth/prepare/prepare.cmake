# The earth's tiles and triangles are made by the build. Their maker stands on no room, so it runs once.
set(earth ${CMAKE_SOURCE_DIR}/assets/map/earth)
add_executable(prepare_earth game/map/earth/prepare/main.cpp game/map/earth/Outlines.cpp engine/draw/Shapes.cpp)
target_include_directories(prepare_earth PRIVATE ${CMAKE_SOURCE_DIR})
target_compile_features(prepare_earth PRIVATE cxx_std_20)
target_compile_options(prepare_earth PRIVATE -O2 -Wall -Wextra)
target_link_libraries(prepare_earth PRIVATE PkgConfig::DEBIAN Threads::Threads)
add_custom_command(OUTPUT ${earth}/made/done
  COMMAND prepare_earth ${earth} COMMAND ${CMAKE_COMMAND} -E touch ${earth}/made/done
  DEPENDS prepare_earth ${earth}/day.jpg ${earth}/land.jpg ${earth}/outlines.bin)
add_custom_target(earth_prepared DEPENDS ${earth}/made/done)
add_dependencies(game_map earth_prepared)
