set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_POSITION_INDEPENDENT_CODE ON)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)
set(CMAKE_BUILD_RPATH_USE_ORIGIN ON)
if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Release)
endif()
# Assertions stay in.
set(CMAKE_CXX_FLAGS_RELEASE "-O2 -g1")

option(QUICK "Optimise only what every frame and every start runs through" OFF)
option(CHECKED "Build with the address and undefined-behaviour checkers" OFF)
option(THREAD_CHECKED "Build with the thread checker" OFF)
option(FUZZERS "Build the fuzzing targets; needs clang" OFF)

# Battles are replayed from seeds, so every host must round alike.
add_compile_options(-ffp-contract=off -Wall -Wextra -Werror -Wno-unused-parameter)
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
    # The standard library's stable sort uses what it has deprecated itself. A precompiled header from the cache must
    # not depend on the times of its sources.
    add_compile_options(-Wno-deprecated-declarations -Wno-overloaded-virtual "SHELL:-Xclang -fno-pch-timestamp")
endif()
if(QUICK)
    set(CMAKE_CXX_FLAGS_RELEASE "-O0 -g1")
elseif(CHECKED)
    set(CMAKE_CXX_FLAGS_RELEASE "-O1 -g1")
endif()
if(CHECKED OR THREAD_CHECKED OR CMAKE_BUILD_TYPE STREQUAL "Debug")
    add_compile_definitions(GL_THREAD_CHECKED)
endif()
include_directories(${CMAKE_SOURCE_DIR} ${CMAKE_SOURCE_DIR}/Classes ${CMAKE_SOURCE_DIR}/lib)

if(CHECKED)
    add_compile_options(-fsanitize=address,undefined -fno-sanitize-recover=undefined -fno-omit-frame-pointer)
    add_link_options(-fsanitize=address,undefined)
endif()
if(THREAD_CHECKED)
    add_compile_options(-fsanitize=thread)
    add_link_options(-fsanitize=thread)
endif()
if(FUZZERS)
    add_compile_options(-fsanitize=fuzzer-no-link,address,undefined -fno-sanitize-recover=undefined)
    add_link_options(-fsanitize=address,undefined)
endif()

find_program(CCACHE ccache)
if(CCACHE)
    # Paths count relative to the source folder, so that several checkouts share all but what a precompiled header enters.
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_COMMAND} -E env CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1
        CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime ${CCACHE})
endif()

find_program(LLD ld.lld)
if(LLD)
    add_link_options(-fuse-ld=lld)
endif()
