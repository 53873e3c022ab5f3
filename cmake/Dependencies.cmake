# Libraries from Debian. Their headers stand only in .cpp files of base and platform, so they link PRIVATE.
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
target_link_libraries(base PUBLIC Threads::Threads ${CMAKE_DL_LIBS})

pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
pkg_check_modules(GLES REQUIRED IMPORTED_TARGET glesv2)
pkg_check_modules(PNG REQUIRED IMPORTED_TARGET libpng)
pkg_check_modules(FREETYPE REQUIRED IMPORTED_TARGET freetype2)
pkg_check_modules(HARFBUZZ REQUIRED IMPORTED_TARGET harfbuzz)
target_link_libraries(platform PRIVATE PkgConfig::SDL2 PkgConfig::GLES PkgConfig::PNG PkgConfig::FREETYPE
                                       PkgConfig::HARFBUZZ)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
target_link_libraries(platform PRIVATE CURL::libcurl OpenSSL::Crypto ZLIB::ZLIB)

pkg_check_modules(OPENAL REQUIRED IMPORTED_TARGET openal)
pkg_check_modules(SNDFILE REQUIRED IMPORTED_TARGET sndfile)
target_link_libraries(platform PRIVATE PkgConfig::OPENAL PkgConfig::SNDFILE)
