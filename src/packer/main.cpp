// packer ASSETS OUT: makes the game's content out of the folder of assets.

#include "packer/Builder.h"
#include "packer/Cache.h"

#include <cstdio>
#include <unordered_set>

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("packer ASSETS OUT\nChecks the assets and writes the bundles that the game reads.\n", stderr);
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
