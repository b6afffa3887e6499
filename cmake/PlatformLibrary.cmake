# The platform services of src/content/native/: a shared library beside the programs. The game opens it while it runs, and looks
# up its functions by name.

set(PLATFORM_LIBRARY DoruDodozavorAziruz)
file(GLOB platformSources CONFIGURE_DEPENDS src/content/native/*.cpp)
add_library(platform SHARED ${platformSources})
target_include_directories(platform PRIVATE ${CMAKE_SOURCE_DIR}/src)
set_target_properties(platform PROPERTIES OUTPUT_NAME ${PLATFORM_LIBRARY} CXX_VISIBILITY_PRESET hidden)

target_compile_definitions(content_objects PRIVATE PLATFORM_LIBRARY="${PLATFORM_LIBRARY}")
# Builds the library together with every program; the linker takes nothing from it.
target_link_libraries(content_objects INTERFACE platform)

# The cloud service, to which saves are copied, is a library of its own.
add_library(cloud SHARED src/content/native/cloud/CloudService.cpp)
set_target_properties(cloud PROPERTIES OUTPUT_NAME AndroidNativePlugin CXX_VISIBILITY_PRESET hidden)
target_link_libraries(content_objects INTERFACE cloud)
