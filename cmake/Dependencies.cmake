# Libraries from Debian. Their headers stand only in .cpp files of base and platform, so they link PRIVATE.
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
target_link_libraries(base PUBLIC Threads::Threads ${CMAKE_DL_LIBS})

foreach(library sdl2 glesv2 libpng freetype2 harfbuzz libzstd openal sndfile)
    pkg_check_modules(${library} REQUIRED IMPORTED_TARGET ${library})
    target_link_libraries(platform PRIVATE PkgConfig::${library})
endforeach()
# Loaded when the first film plays.
pkg_check_modules(films REQUIRED libavformat libavcodec libavutil libswscale)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(ZLIB REQUIRED)
target_link_libraries(platform PRIVATE CURL::libcurl OpenSSL::Crypto ZLIB::ZLIB)
