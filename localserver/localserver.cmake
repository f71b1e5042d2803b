pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(BTREE REQUIRED absl_btree)
pkg_check_modules(CAIRO REQUIRED cairo)
room(localserver _room)
target_link_libraries(localserver_room PUBLIC PkgConfig::HTTPLIB ${BTREE_LINK_LIBRARIES} ${CAIRO_LINK_LIBRARIES})

program(localserver localserver/main.cpp)
set(pictures ${CMAKE_BINARY_DIR}/pictures)
target_compile_definitions(localserver PRIVATE PICTURES_DIR="${pictures}")
add_custom_command(TARGET localserver POST_BUILD COMMAND localserver --draw-pictures ${pictures}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

# The makers' liveries and two sheets to look at. The program isn't among the DEPENDS: it is linked anew for every
# change of the server, while the pictures change only with their tables and their drawing.
program(sideviews localserver/world/sideviews/main.cpp)
file(GLOB drawing CONFIGURE_DEPENDS localserver/world/sideviews/* localserver/world/Liveries.*)
set(drawn ${CMAKE_BINARY_DIR}/sideviews.drawn)
add_custom_command(OUTPUT ${drawn}
  COMMAND sideviews ${pictures} ${CMAKE_BINARY_DIR}/../looks
  COMMAND ${CMAKE_COMMAND} -E touch ${drawn}
  DEPENDS ${drawing} localserver/data/aircraft.csv localserver/data/liveries.csv localserver/data/makers.csv
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_custom_target(sideviews_drawn DEPENDS ${drawn})
add_dependencies(localserver sideviews_drawn)

# Those of the gazette and the stories, likewise.
program(newspictures localserver/news/pictures/main.cpp)
file(GLOB newsdrawing CONFIGURE_DEPENDS localserver/news/pictures/*)
set(newsdrawn ${CMAKE_BINARY_DIR}/newspictures.drawn)
add_custom_command(OUTPUT ${newsdrawn}
  COMMAND newspictures ${pictures}
  COMMAND ${CMAKE_COMMAND} -E touch ${newsdrawn}
  DEPENDS ${newsdrawing} localserver/data/gazette.csv localserver/data/stories.csv localserver/data/words/news.csv
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_custom_target(newspictures_drawn DEPENDS ${newsdrawn})
add_dependencies(localserver newspictures_drawn)

# The client holds nothing of its server.
get_property(rooms GLOBAL PROPERTY ROOMS)
list(REMOVE_ITEM rooms localserver_room)
set_property(GLOBAL PROPERTY ROOMS ${rooms})
