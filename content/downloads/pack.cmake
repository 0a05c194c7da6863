# Packs the archives that the game downloads: cmake -D CONTENT=FOLDER -D WORK=FOLDER -P pack.cmake
#
# What a folder here holds becomes an archive of that name. The pictures, stories and sounds of the packaged content come
# as archives too: a game that is on phones already gets new ones that way. All lies under the numbers that are search
# paths of the game below its data folder.
set(sources ${CMAKE_CURRENT_LIST_DIR})
set(packaged ${CONTENT}/Published-Android)
set(archives ${CONTENT}/served/assets)

# packaged(ARCHIVE NUMBER FOLDER...): as far as the content has them
function(packaged archive number)
    foreach(folder ${ARGN})
        if(EXISTS ${packaged}/${folder})
            file(COPY ${packaged}/${folder} DESTINATION ${WORK}/${archive}/${number})
        endif()
    endforeach()
endfunction()

# archive(FILE FOLDER ENTRY...): one that stays the same keeps its file, whose time is its version.
function(archive file folder)
    execute_process(COMMAND ${CMAKE_COMMAND} -E tar cf ${WORK}/new.zip --format=zip --mtime=2000-01-01 -- ${ARGN}
        WORKING_DIRECTORY ${folder} COMMAND_ERROR_IS_FATAL ANY)
    file(COPY_FILE ${WORK}/new.zip ${file} ONLY_IF_DIFFERENT)
endfunction()

file(REMOVE_RECURSE ${WORK})
file(COPY ${sources}/ DESTINATION ${WORK} PATTERN *.cmake EXCLUDE)
packaged(period_000_image 200 images item map battle_bg)
packaged(period_000_character 210 character idle)
packaged(period_000_story 220 scenario)
packaged(period_000_sound 300 bgm jingle se voice)

file(GLOB names RELATIVE ${WORK} ${WORK}/*)
file(MAKE_DIRECTORY ${archives})
foreach(name ${names})
    file(GLOB numbers RELATIVE ${WORK}/${name} ${WORK}/${name}/*)
    archive(${archives}/${name}.zip ${WORK}/${name} ${numbers})
endforeach()

# Each gacha's pictures are fetched by themselves, when its menu opens.
file(GLOB offers RELATIVE ${packaged}/offers ${packaged}/offers/*)
foreach(offer ${offers})
    file(COPY ${packaged}/offers/${offer}/resources-auto/ DESTINATION ${WORK}/${offer})
    archive(${CONTENT}/served/dl/${offer}.zip ${WORK} ${offer})
endforeach()
file(REMOVE_RECURSE ${WORK})
