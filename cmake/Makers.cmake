# What src/packer/Makers.h declares: for each kind of result in the content cache, a digest of the sources that make it.

function(add_maker name)
    list(TRANSFORM ARGN PREPEND ${CMAKE_SOURCE_DIR}/src/)
    file(GLOB sources CONFIGURE_DEPENDS ${ARGN})
    list(FILTER sources INCLUDE REGEX "\\.(h|cpp)$")
    set(result ${CMAKE_BINARY_DIR}/maker_${name}.cpp)
    add_custom_command(OUTPUT ${result} DEPENDS ${sources} VERBATIM
                       COMMAND ${CMAKE_SOURCE_DIR}/cmake/maker_digest ${result} ${name} ${sources})
    target_sources(packer_objects PRIVATE ${result})
    set_source_files_properties(${result} PROPERTIES SKIP_PRECOMPILE_HEADERS ON)
endfunction()

set(bundleForm engine/content/Binary.cpp engine/content/BundleFile.cpp)
set(pngForm engine/draw/PictureFiles.cpp)

add_maker(trees engine/content/Yaml.cpp engine/content/Binary.cpp)
add_maker(drawings packer/art/Drawing*)
add_maker(pictures packer/art/* packer/Pictures.* ${bundleForm} ${pngForm})
add_maker(sounds packer/synth/* packer/Recipes.* ${bundleForm})
add_maker(maps packer/maps/Field.* packer/maps/LandKit.* packer/maps/Terrain.* packer/maps/Layout.* packer/maps/GroundPicture.*
          packer/maps/Maps.* engine/base/Random.* engine/base/Gradient.* ${bundleForm} ${pngForm})
add_maker(films packer/Film* packer/art/Drawing.* packer/art/Svg* packer/synth/*)
