pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)
pkg_check_modules(BTREE REQUIRED absl_btree)
room(localserver _room)
target_link_libraries(localserver_room PUBLIC PkgConfig::HTTPLIB ${BTREE_LINK_LIBRARIES})

program(localserver localserver/main.cpp)
set(pictures ${CMAKE_BINARY_DIR}/pictures)
target_compile_definitions(localserver PRIVATE PICTURES_DIR="${pictures}")
add_custom_command(TARGET localserver POST_BUILD COMMAND localserver --draw-pictures ${pictures}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})

# The client holds nothing of its server.
get_property(rooms GLOBAL PROPERTY ROOMS)
list(REMOVE_ITEM rooms localserver_room)
set_property(GLOBAL PROPERTY ROOMS ${rooms})
