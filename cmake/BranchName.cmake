# Each build of rezuriv-dev writes the name of its branch beside it. This file is also the script that does so.
if(CMAKE_SCRIPT_MODE_FILE)
  execute_process(COMMAND git branch --show-current OUTPUT_VARIABLE branch OUTPUT_STRIP_TRAILING_WHITESPACE ERROR_QUIET)
  if(NOT branch)
    set(branch N/A)
  endif()
  string(REPLACE "\"" "\\\"" branch "${branch}")
  file(WRITE ${FILE} "{\"branch\": \"${branch}\"}\n")
else()
  add_custom_target(branch_name WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
    COMMAND ${CMAKE_COMMAND} -DFILE=${CMAKE_BINARY_DIR}/Debugs/BranchName.json -P ${CMAKE_CURRENT_LIST_FILE})
  add_dependencies(rezuriv-dev branch_name)
endif()
