# The picture behind the landing page is drawn by the build.
set(nightmap ${CMAKE_SOURCE_DIR}/assets/pictures/nightmap.jpg)
set(airports ${CMAKE_SOURCE_DIR}/localserver/data/airports.csv)
add_executable(nightmap game/ui/home/nightmap/main.cpp)
target_link_libraries(nightmap PRIVATE engine_base engine_reflect engine_rx engine_device engine_scene engine_assets engine_draw packages)
add_custom_command(OUTPUT ${nightmap} COMMAND nightmap ${airports} ${nightmap} DEPENDS nightmap ${airports})
add_custom_target(nightmap_picture DEPENDS ${nightmap})
add_dependencies(game_ui nightmap_picture)
add_dependencies(test_engine_draw nightmap_picture)  # which shows every sprite
