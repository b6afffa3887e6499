/*
 * Loads shared libraries on demand, finds functions in them by name, and converts texts between
 * the library's C form and C++ strings. Libraries stay loaded in a map for later lookups. The
 * conversion helpers settle ownership: texts coming in are copied and freed, while texts going out
 * are only pointed to.
 */
#include "content/platform/NativeLibrary.h"

#include "engine/base/Log.h"

#include <SDL_error.h>
#include <SDL_filesystem.h>
#include <SDL_loadso.h>
#include <SDL_stdinc.h>

#include <cstdlib>
#include <map>

namespace Vask {

namespace {

void* OpenLibrary(const std::string& name) {
    char* folder = SDL_GetBasePath();
    // SDL may return null for the folder; the bare file name then leaves the search to the
    // system's loader.
    const std::string file = std::string(folder ? folder : "") + "lib" + name + ".so";
    SDL_free(folder);
    void* library = SDL_LoadObject(file.c_str());
    if (!library) engine::LogError("There are no platform services: ", SDL_GetError());
    return library;
}

} // namespace

void* FindNativeFunction(const char* name, const char* libraryName) {
    static std::map<std::string, void*> libraries;
    const auto [known, isNew] = libraries.try_emplace(libraryName ? libraryName : PLATFORM_LIBRARY);
    // A failed load stays in the map as null, so a missing library is sought and logged only once.
    if (isNew) known->second = OpenLibrary(known->first);
    void* const library = known->second;
    if (!library) return nullptr;
    void* function = SDL_LoadFunction(library, name);
    if (!function) engine::LogError("The platform library has no function ", name);
    return function;
}

std::string TakeText(char* text) {
    std::string taken = text ? text : "";
    std::free(text);
    return taken;
}

std::vector<std::string> MarshalStringArray(char** texts, int count) {
    std::vector<std::string> taken;
    for (int i = 0; texts && i < count; ++i) taken.push_back(TakeText(texts[i]));
    std::free(texts);
    return taken;
}

std::vector<const char*> PointersOf(const std::vector<std::string>& texts) {
    std::vector<const char*> pointers;
    for (const std::string& text : texts) pointers.push_back(text.c_str());
    pointers.push_back(nullptr);
    return pointers;
}

} // namespace Vask
