// packer ASSETS OUT: makes the game's content out of the folder of assets.
// packer --survey ASSETS SOURCES: lists what the code offers and no content uses, such as fields and components.
// packer --listen OUT RECIPE...: synthesises the sounds and music that recipes describe, and writes them as WAV files.

#include "packer/Builder.h"
#include "packer/Cache.h"
#include "packer/Survey.h"
#include "packer/synth/Listen.h"

#include <cstdio>
#include <string_view>
#include <unordered_set>

static int TellProblems(const packer::Build& build) {
    std::unordered_set<std::string> told;       // a template's mistake is found again in all that use it
    for (const std::string& problem : build.problems.Lines())
        if (told.insert(problem).second) std::fprintf(stderr, "%s\n", problem.c_str());
    return int(told.size());
}

static int TellSurvey(const char* assets, const char* sources) {
    packer::Survey survey;
    packer::Build build(assets, {}, packer::Cache::SharedFolder());
    build.survey = &survey;
    build.isWholeGame = true;
    build.Run();
    if (TellProblems(build)) return 1;
    const std::string left = survey.Tell(sources);
    std::fputs(left.empty() ? "The content uses everything, apart from what src/database/defaults.txt gives a reason for.\n"
                            : (left + "Use these in the content, or write the reason why not into src/database/defaults.txt.\n").c_str(), stdout);
    return left.empty() ? 0 : 1;
}

int main(int count, char** arguments) {
    if (count > 3 && arguments[1] == std::string_view("--listen")) return packer::Listen({arguments + 3, arguments + count}, arguments[2]);
    if (count == 4 && arguments[1] == std::string_view("--survey")) return TellSurvey(arguments[2], arguments[3]);
    if (count != 3) {
        std::fputs("packer ASSETS OUT\n    Checks the folder ASSETS and writes the game's content into the folder OUT.\n"
                   "packer --survey ASSETS SOURCES\n    Lists what the code offers and no content uses, such as fields and components.\n"
                   "packer --listen OUT RECIPE...\n    Writes sounds and music as WAV files into the folder OUT, and lists their length, loudness and mistakes.\n", stderr);
        return 2;
    }
    packer::Build build(arguments[1], arguments[2], packer::Cache::SharedFolder());
    build.isWholeGame = true;
    build.Run();

    if (const int count = TellProblems(build)) {
        std::fprintf(stderr, "%d %s in the content; the game keeps the content of the last build without problems.\n", count, count == 1 ? "problem" : "problems");
        return 1;
    }
    if (!build.isUpToDate) std::printf("Content: %d of %d files written\n", build.written, build.files);
    return 0;
}
