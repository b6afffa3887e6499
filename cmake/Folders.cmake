# Folders of sources become targets here.

# The folders below `parent` that hold sources; looked up again at every build.
function(find_folders parent result)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/${parent} ${parent}/*.cpp)
    list(FILTER sources INCLUDE REGEX "/")
    list(TRANSFORM sources REPLACE "/.*" "")
    list(REMOVE_DUPLICATES sources)
    set(${result} ${sources} PARENT_SCOPE)
endfunction()

# Headers compiled ahead for all targets that ask for them. Named without their path, which would differ between
# checkouts and spoil the compiler cache.
function(add_precompiled name)
    file(WRITE ${CMAKE_BINARY_DIR}/${name}.cpp.new "")
    file(COPY_FILE ${CMAKE_BINARY_DIR}/${name}.cpp.new ${CMAKE_BINARY_DIR}/${name}.cpp ONLY_IF_DIFFERENT)
    add_library(${name} OBJECT ${CMAKE_BINARY_DIR}/${name}.cpp)
    target_precompile_headers(${name} PRIVATE ${ARGN})
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/cmake)
    target_link_libraries(${name} PRIVATE PkgConfig::LIBRARIES)
endfunction()

add_precompiled(precompiled <Precompiled.h>)
add_precompiled(precompiled_tests <Precompiled.h> <gmock/gmock.h> <gtest/gtest.h>)
target_link_libraries(precompiled_tests PRIVATE PkgConfig::TESTING)

function(prepare_target target precompiled)
    target_include_directories(${target} PRIVATE ${CMAKE_SOURCE_DIR}/src)
    target_link_libraries(${target} PRIVATE PkgConfig::LIBRARIES)
    target_precompile_headers(${target} REUSE_FROM ${precompiled})
endfunction()

# src/<folder>/ as the object library <folder>_objects, without the main.cpp of a program and what is a library of its own.
function(add_folder folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS src/${folder}/*.cpp)
    list(FILTER sources EXCLUDE REGEX "/native/")
    list(REMOVE_ITEM sources ${CMAKE_SOURCE_DIR}/src/${folder}/main.cpp)
    if(sources)
        add_library(${folder}_objects OBJECT ${sources})
        prepare_target(${folder}_objects precompiled)
    endif()
endfunction()

function(link_folders target)
    foreach(folder IN LISTS ARGN)
        if(TARGET ${folder}_objects)
            target_link_libraries(${target} PRIVATE ${folder}_objects)
        endif()
    endforeach()
endfunction()

function(add_program name main)
    add_executable(${name} ${main})
    prepare_target(${name} precompiled)
    link_folders(${name} ${ARGN})
endfunction()

# Helpers shared by the tests of all folders, with the main function of every test program.
file(GLOB_RECURSE supportSources CONFIGURE_DEPENDS tests/support/*.cpp)
add_library(test_support OBJECT ${supportSources})
prepare_target(test_support precompiled_tests)
target_include_directories(test_support PRIVATE ${CMAKE_SOURCE_DIR}/tests)
target_link_libraries(test_support PRIVATE PkgConfig::TESTING)

function(add_tests folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS tests/${folder}/*.cpp)
    add_executable(test_${folder} ${sources})
    prepare_target(test_${folder} precompiled_tests)
    target_include_directories(test_${folder} PRIVATE ${CMAKE_SOURCE_DIR}/tests)
    target_link_libraries(test_${folder} PRIVATE test_support PkgConfig::TESTING)
    link_folders(test_${folder} ${ARGN})
    set_property(GLOBAL APPEND PROPERTY testPrograms test_${folder})
endfunction()

function(add_measurements)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS measure/*.cpp)
    if(sources)
        add_executable(measure ${sources})
        prepare_target(measure precompiled)
        target_link_libraries(measure PRIVATE PkgConfig::MEASURING)
        link_folders(measure ${ARGN})
    endif()
endfunction()
