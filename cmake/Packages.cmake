find_package(PkgConfig REQUIRED)
find_package(Threads REQUIRED)

# The newest Java on the machine may not be the one that the game runs with.
if(NOT DEFINED ENV{JAVA_HOME})
    file(GLOB JAVA_HOME /usr/lib/jvm/java-17-openjdk-*)
endif()
find_package(JNI REQUIRED COMPONENTS JVM)
find_package(Java 17 REQUIRED COMPONENTS Development)

find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)

foreach(package sdl2 SDL2_mixer freetype2 libpng libjpeg libcurl zlib minizip pugixml egl glesv2 yaml-cpp)
    string(REPLACE "-" "_" name ${package})
    pkg_check_modules(${name} REQUIRED IMPORTED_TARGET GLOBAL ${package})
endforeach()
