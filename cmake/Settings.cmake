# What differs between the shops, hosts and packages that the game is built for. Defaults are for development.
set(APP_PACKAGE "com/quorvelline/game" CACHE STRING "The app's Java package, with slashes")
configure_file(${CMAKE_SOURCE_DIR}/cmake/BuildSettings.h.in ${CMAKE_BINARY_DIR}/generated/BuildSettings.h)
include_directories(${CMAKE_BINARY_DIR}/generated)
