# What differs between the shops, hosts and packages that the game is built for. Defaults are for development.
set(APP_PACKAGE "jp/co/brindlecap/quorvelline" CACHE STRING "The app's Java package, with slashes")
set(ID_SCRAMBLE_SHIFT 5 CACHE STRING "Added to each byte of an id that is hidden in a header line; the server's has to match")
# The desktop program and tests name the server that they start in their place.
set(SERVER_HOST "127.0.0.1:8642" CACHE STRING "The game server")
set(DOWNLOAD_HOST "127.0.0.1:8642" CACHE STRING "Where assets and master data are downloaded")
set(WEBSITE_URL "http://127.0.0.1:8642/" CACHE STRING "The official web site")
set(STORE_PAGE_URL "http://127.0.0.1:8642/store" CACHE STRING "The app's page in the platform's store")
set(SHARE_MESSAGE_URL "http://127.0.0.1:8642/share/message?text=" CACHE STRING
    "The messaging app's scheme for sending a text, which is appended")
set(SHARE_POST_URL "http://127.0.0.1:8642/share/post?text=" CACHE STRING "The same for posting one on the social site")
set(SUPPORT_ADDRESS "support@example.com" CACHE STRING "Where mails with questions go")
set(FAULT_ADDRESS "support@example.com" CACHE STRING "Where mails with fault reports go")
set(REPLY_DIGEST_FILLER "Qv7m2Zx0Lk9sT4bN8yRc1Hd6Wj3Gf5Pa0Ue7Io2K" CACHE STRING
    "40 letters and digits that stand for the digest while a reply is signed; the server's have to match")
set(USERID_CRYPT_KEY "5b1d0c7e92f4a638" CACHE STRING
    "16 hex digits that encrypt the account on the device. Files written with another key cannot be read")
configure_file(${CMAKE_SOURCE_DIR}/cmake/BuildSettings.h.in ${CMAKE_BINARY_DIR}/generated/BuildSettings.h)
include_directories(${CMAKE_BINARY_DIR}/generated)
