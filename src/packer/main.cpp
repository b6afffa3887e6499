// packer ASSETS OUT: makes the game's content out of the folder of assets.
// packer --listen OUT RECIPE...: plays recipes of sounds and music into WAV files.

#include "packer/Builder.h"
#include "packer/Cache.h"
#include "packer/synth/Listen.h"

#include <cstdio>
#include <string_view>
#include <unordered_set>

int main(int count, char** arguments) {
    if (count > 3 && arguments[1] == std::string_view("--listen")) return packer::Listen({arguments + 3, arguments + count}, arguments[2]);
    if (count != 3) {
        std::fputs("packer ASSETS OUT\nChecks the assets and writes the bundles that the game reads.\n"
                   "packer --listen OUT RECIPE...\nPlays sounds and music into WAV files, and tells their length, their level and what is wrong.\n", stderr);
        return 2;
    }
    packer::Build build(arguments[1], arguments[2], packer::Cache::SharedFolder());
    build.Run();

    std::unordered_set<std::string> told;       // a template's mistake shows wherever it is used
    for (const std::string& problem : build.problems.Lines())
        if (told.insert(problem).second) std::fprintf(stderr, "%s\n", problem.c_str());
    if (!told.empty()) {
        std::fprintf(stderr, "%zu problems in the content; the last good one stays.\n", told.size());
        return 1;
    }
    if (!build.isUpToDate) std::printf("Content: %d of %d files written\n", build.written, build.files);
    return 0;
}
