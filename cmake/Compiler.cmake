# How everything is compiled and linked.

set(CMAKE_CXX_STANDARD 20)
set(CMAKE_CXX_STANDARD_REQUIRED ON)
set(CMAKE_CXX_EXTENSIONS OFF)
set(CMAKE_EXPORT_COMPILE_COMMANDS ON)     # for editors: build/release/compile_commands.json

option(SANITIZE "Build with address and undefined-behaviour sanitizers" OFF)
option(BATCHES "Compile the sources of a folder together" ON)

# The same numbers on every machine: no fused multiply-add, never fast-math.
add_compile_options(-g1 -ffp-contract=off -pthread -Wall -Wextra)
add_compile_options(-Wno-subobject-linkage)     # the warning takes the sources in a batch for headers
add_compile_definitions(GLM_FORCE_CTOR_INIT)  # vectors start at zero
add_link_options(-pthread -fuse-ld=mold -Wl,--as-needed)

if(SANITIZE)
    # Checks for null pointers and alignment would cost half as much time again. A null pointer stops the program even without a check.
    add_compile_options(-O0 -fno-omit-frame-pointer -fsanitize=address,undefined
        -fno-sanitize=null,alignment,object-size -fno-sanitize-recover=undefined)
    add_link_options(-fsanitize=address,undefined)
else()
    add_compile_options(-O2)
endif()

add_compile_options(-fpch-preprocess)
set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile)
