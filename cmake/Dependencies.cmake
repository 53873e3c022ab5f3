# Libraries from Debian. Their headers stand only in .cpp files of base and platform, so they link PRIVATE.
find_package(GTest REQUIRED)
find_package(benchmark REQUIRED)
find_package(Threads REQUIRED)
find_package(PkgConfig REQUIRED)
target_link_libraries(base PUBLIC Threads::Threads ${CMAKE_DL_LIBS})

pkg_check_modules(SDL2 REQUIRED IMPORTED_TARGET sdl2)
target_link_libraries(platform PRIVATE PkgConfig::SDL2)
