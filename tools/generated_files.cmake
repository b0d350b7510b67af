# Makes the pictures, sounds and fonts of the program, in the folder "res" of the build folder. At run time, a file in
# the folder "res" of the source is used instead of the one made here.

function(pelq_tool name)
  add_executable(${name} tools/${name}.cpp)
  set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${CMAKE_BINARY_DIR}/tools)
  target_compile_options(${name} PRIVATE -O2 -fno-sanitize=all)
  target_link_options(${name} PRIVATE -fno-sanitize=all)
  target_link_libraries(${name} PRIVATE PkgConfig::SDL Threads::Threads)
endfunction()

set(output ${CMAKE_BINARY_DIR}/res)

pelq_tool(draw_art)
file(GLOB_RECURSE art CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/res/art/*.svg ${CMAKE_SOURCE_DIR}/res/art/*.txt)
add_custom_command(OUTPUT ${output}/art.stamp
  COMMAND draw_art ${CMAKE_SOURCE_DIR}/res/art ${output}
  COMMAND ${CMAKE_COMMAND} -E touch ${output}/art.stamp
  DEPENDS draw_art ${art}
  COMMENT "Drawing the pictures")
add_custom_target(pictures ALL DEPENDS ${output}/art.stamp)

pelq_tool(make_sounds)
add_custom_command(OUTPUT ${output}/sounds.stamp
  COMMAND make_sounds ${output}/music
  COMMAND ${CMAKE_COMMAND} -E touch ${output}/sounds.stamp
  DEPENDS make_sounds
  COMMENT "Making the sounds")
add_custom_target(sounds ALL DEPENDS ${output}/sounds.stamp)

# Copy the fonts that res/fonts.txt lists from the installed packages.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/res/fonts.txt)
file(STRINGS ${CMAKE_SOURCE_DIR}/res/fonts.txt rows REGEX "^[^#]")
foreach(row ${rows})
  string(REGEX MATCH "[^ ]+[.][ot]tf" file "${row}")
  file(GLOB_RECURSE found /usr/share/fonts/*/${file})
  if(NOT found)
    message(FATAL_ERROR "No font ${file}: install the packages of packages.txt")
  endif()
  list(GET found 0 found)
  file(REAL_PATH ${found} found)
  file(COPY ${found} DESTINATION ${output}/fonts)
endforeach()
