# What differs between the shops, hosts and packages that the game is built for. Defaults are for development.
set(APP_PACKAGE "com/quorvelline/game" CACHE STRING "The app's Java package, with slashes")
set(ID_SCRAMBLE_SHIFT 5 CACHE STRING "Added to each byte of an id that is hidden in a header line; the server's has to match")
configure_file(${CMAKE_SOURCE_DIR}/cmake/BuildSettings.h.in ${CMAKE_BINARY_DIR}/generated/BuildSettings.h)
include_directories(${CMAKE_BINARY_DIR}/generated)
