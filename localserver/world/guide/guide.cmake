# The guide stands beside her words in the client. Its pictures of her are drawn by the build.
set(pictures ${CMAKE_SOURCE_DIR}/assets/pictures)
set(guide ${pictures}/guide.png ${pictures}/guidehead.png)
add_executable(guide localserver/world/guide/main.cpp localserver/world/guide/Guide.cpp localserver/world/sideviews/Canvas.cpp)
target_link_libraries(guide PRIVATE engine_base packages ${CAIRO_LINK_LIBRARIES})
add_custom_command(OUTPUT ${guide} COMMAND guide ${pictures} DEPENDS guide)
add_custom_target(guide_pictures DEPENDS ${guide})
add_dependencies(game_tutorials guide_pictures)
add_dependencies(test_engine_draw guide_pictures)  # which shows every sprite
