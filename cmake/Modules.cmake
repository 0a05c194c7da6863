# What each engine module needs of the system.
set(PACKAGES_core Threads::Threads)
set(PACKAGES_io PkgConfig::zlib PkgConfig::minizip PkgConfig::pugixml)
set(PACKAGES_java JNI::JNI)
set(PACKAGES_net PkgConfig::libcurl)
set(PACKAGES_sound PkgConfig::sdl2 PkgConfig::SDL2_mixer)
set(PACKAGES_draw PkgConfig::glesv2 PkgConfig::libpng PkgConfig::libjpeg)
set(PACKAGES_text PkgConfig::freetype2)

set(OFTEN_READ <picojson.h> <algorithm> <functional> <memory> <optional> <set> <engine/core/Text.h> <engine/core/Values.h>
    <engine/input/Layer.h> <engine/layout/LayoutBindings.h> <engine/layout/LayoutReader.h> <engine/layout/Timelines.h>
    <engine/node/Label.h> <engine/node/Sprite.h> <engine/ui/Button.h> <engine/ui/ScrollView.h>)

# optimise(TARGET): in quick builds too.
function(optimise target)
    target_compile_options(${target} PRIVATE -O2)
endfunction()

# engine_module(NAME LOWER...): the sources of engine/NAME over the modules below it.
function(engine_module name)
    file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/engine/${name}/*.cpp)
    add_library(engine_${name} STATIC ${sources})
    optimise(engine_${name})
    foreach(lower ${ARGN})
        target_link_libraries(engine_${name} PUBLIC engine_${lower})
    endforeach()
    target_link_libraries(engine_${name} PUBLIC ${PACKAGES_${name}})
endfunction()

# A library for each folder of Classes/ and lib/ that holds sources. GAME names them all, for linking.
function(game_modules)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/Classes/*.cpp ${CMAKE_SOURCE_DIR}/lib/*.cpp)
    set(folders)
    foreach(source ${sources})
        cmake_path(GET source PARENT_PATH folder)
        cmake_path(RELATIVE_PATH folder BASE_DIRECTORY ${CMAKE_SOURCE_DIR})
        string(REPLACE "/" "_" module ${folder})
        list(APPEND SOURCES_${module} ${source})
        list(APPEND folders ${module})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    foreach(module ${folders})
        add_library(${module} STATIC ${SOURCES_${module}})
        target_link_libraries(${module} PUBLIC engine_layout engine_net engine_sound engine_java)
        # One precompiled header for all: JSON and the engine's nodes are in most files and slow to read.
        if(module STREQUAL Classes)
            target_precompile_headers(Classes PRIVATE ${OFTEN_READ})
        elseif(QUICK AND module MATCHES "^Classes_(common|framework)$")
            optimise(${module})
        else()
            target_precompile_headers(${module} REUSE_FROM Classes)
        endif()
    endforeach()
    set(GAME ${folders} PARENT_SCOPE)
endfunction()

# link_game(TARGET): the game's classes, as far as the target uses them.
function(link_game target)
    string(REPLACE ";" "," modules "${GAME}")
    target_link_libraries(${target} PRIVATE "$<LINK_GROUP:RESCAN,${modules}>" engine_layout engine_net engine_sound
        engine_java)
endfunction()
