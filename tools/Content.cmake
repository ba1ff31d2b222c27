# What the build makes of content, into its own folder `content`. Paths begin at the project's root.

# Sounds are made from recipes, at the same place below the build's folder of content.
add_library(sound_maker OBJECT tools/sound/Pack.cpp tools/sound/Recipe.cpp tools/sound/Synth.cpp)
target_include_directories(sound_maker PUBLIC tools PRIVATE src)
target_compile_options(sound_maker PRIVATE -O2)
add_executable(make_sound tools/sound/main.cpp)
target_link_libraries(make_sound PRIVATE sound_maker)
file(GLOB_RECURSE recipes CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} content/*.sound)
set(sounds)
foreach(recipe ${recipes})
  string(REGEX REPLACE "sound$" "wav" sound ${CMAKE_BINARY_DIR}/${recipe})
  # Music is long, so it gets packed. Older builds have left it as it was.
  if(sound MATCHES "/ingamemusic/|/(Xmas|garden|orchard|victory)\\.wav$")
    file(REMOVE ${sound})
    string(REGEX REPLACE "wav$" "music" sound ${sound})
  endif()
  add_custom_command(OUTPUT ${sound} DEPENDS ${recipe} make_sound
    COMMAND make_sound ${CMAKE_SOURCE_DIR}/${recipe} ${sound} COMMENT "Making ${recipe}" VERBATIM)
  list(APPEND sounds ${sound})
endforeach()

# Flags are drawn from a table.
add_executable(make_flags tools/flags/main.cpp)
target_link_libraries(make_flags PRIVATE engine)
set(flags ${CMAKE_BINARY_DIR}/content/resources/Flags.pack)
add_custom_command(OUTPUT ${flags} DEPENDS tools/flags/flags.txt make_flags
  COMMAND ${CMAKE_COMMAND} -E make_directory ${CMAKE_BINARY_DIR}/content/resources
  COMMAND make_flags ${CMAKE_SOURCE_DIR}/tools/flags/flags.txt ${flags} COMMENT "Drawing the flags" VERBATIM)

# The worlds of the map are laid out from a table, too.
add_executable(make_worlds tools/worlds/main.cpp tools/worlds/Buildings.cpp)
file(GLOB pictures CONFIGURE_DEPENDS content/bundles/map/scenery/*.svg)
file(GLOB_RECURSE building_parts CONFIGURE_DEPENDS content/bundles/buildings/*.svg)
set(worlds ${CMAKE_BINARY_DIR}/content/scenes/MapWorld001.json)
add_custom_command(OUTPUT ${worlds}
  DEPENDS tools/worlds/worlds.txt tools/worlds/lovetale.txt tools/worlds/buildings.txt make_worlds ${pictures} ${building_parts}
  COMMAND make_worlds ${CMAKE_SOURCE_DIR}/tools/worlds/lovetale.txt ${CMAKE_SOURCE_DIR}/content/bundles
    ${CMAKE_BINARY_DIR}/content/scenes
  COMMAND make_worlds ${CMAKE_SOURCE_DIR}/tools/worlds/worlds.txt ${CMAKE_SOURCE_DIR}/content/bundles
    ${CMAKE_BINARY_DIR}/content/scenes COMMENT "Laying out the map" VERBATIM)

# What is behind the levels of each world shows the same things as the map.
add_executable(make_backgrounds tools/backgrounds/main.cpp)
set(backgrounds ${CMAKE_BINARY_DIR}/content/bundles/ingamebg/IngameBG_TOP_1.svg)
add_custom_command(OUTPUT ${backgrounds}
  DEPENDS tools/worlds/worlds.txt tools/backgrounds/skies.txt make_backgrounds ${pictures}
  COMMAND make_backgrounds ${CMAKE_SOURCE_DIR}/tools/worlds/worlds.txt ${CMAKE_SOURCE_DIR}/tools/backgrounds/skies.txt
    ${CMAKE_SOURCE_DIR}/content/bundles/map/scenery ${CMAKE_BINARY_DIR}/content/bundles/ingamebg COMMENT "Drawing backgrounds" VERBATIM)

# Boards and the table of all levels. They change with all that their makers are compiled from, not with the engine that
# packs them.
add_library(level_maker STATIC tools/levels/Board.cpp tools/levels/Drawn.cpp tools/levels/Make.cpp
  tools/levels/Stencils.cpp tools/levels/Table.cpp)
target_include_directories(level_maker PUBLIC tools)
target_compile_options(level_maker PUBLIC -O2)
target_link_libraries(level_maker PUBLIC engine)
add_executable(make_levels tools/levels/main.cpp)
target_link_libraries(make_levels PRIVATE level_maker)
file(GLOB level_sources CONFIGURE_DEPENDS tools/levels/* content/levels/*)
set(level_table ${CMAKE_BINARY_DIR}/content/resources/MapData/GameLevelsConfigV14.csv)
add_custom_command(OUTPUT ${level_table} DEPENDS ${level_sources} $<TARGET_OBJECTS:level_maker>
  COMMAND make_levels ${CMAKE_SOURCE_DIR}/content/levels/drawn.txt ${CMAKE_SOURCE_DIR}/content/levels/stencils.txt
    ${CMAKE_SOURCE_DIR}/tools/levels/played.csv ${CMAKE_SOURCE_DIR}/tools/levels/stars.csv ${CMAKE_BINARY_DIR}/content
    COMMENT "Making the levels" VERBATIM)

add_custom_target(content ALL DEPENDS ${sounds} ${flags} ${worlds} ${backgrounds} ${level_table})
