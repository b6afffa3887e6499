# All libraries in one target. The linker keeps only those that a program really uses.

find_package(PkgConfig REQUIRED)
pkg_check_modules(LIBRARIES REQUIRED IMPORTED_TARGET
    sdl2 epoxy
    freetype2 fontconfig
    openal sndfile libavcodec libavformat libavutil libswresample libswscale
    fmt spdlog yaml-cpp pugixml zlib
    cairo librsvg-2.0)
pkg_check_modules(TESTING REQUIRED IMPORTED_TARGET gtest gmock)
