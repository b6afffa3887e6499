#include "core/update/FrameOrder.h"
#include "engine/app/App.h"
#include "engine/base/Files.h"
#include "support/SceneTest.h"

#include <SDL_filesystem.h>
#include <SDL_stdinc.h>
#include <gmock/gmock.h>

#include <array>
#include <cstdlib>
#include <sstream>
#include <string>
#include <vector>

namespace {

/// Plays the first level with the game's own content, as ./run has built it.
class FirstLevelTest : public SceneTest {
protected:
    void SetUp() override {
        char* here = SDL_GetBasePath();
        const std::string content = engine::JoinPath(here ? here : ".", "content");
        SDL_free(here);
        if (engine::ListFolder(content).empty()) GTEST_SKIP() << "there is no content; ./run builds it";
    }

    /// The report of the whole game; it names the state at the end.
    std::string Play(const std::string& input) {
        const std::string folder = testing::TempDir() + "first_level/";
        engine::CreateFolder(folder);
        engine::WriteFileWhole(folder + "input.txt", input);
        std::vector<std::string> words{"vask", "--headless", "--frames", "9500", "--scene", "GameScene_Tablet", "--input", folder + "input.txt",
                                       "--data", folder + "data", "--report", folder + "report.json"};
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        const engine::App::Game game{.title = "Vask", .folder = "vask", .firstScene = "StartupScene", .start = &Vask::SetFrameOrder};
        // In a process of its own: the platform's library remembers what it was told.
        EXPECT_EXIT(std::_Exit(engine::App::Run(int(arguments.size()), arguments.data(), game)), testing::ExitedWithCode(0), "");
        std::string report = engine::ReadFile(folder + "report.json").value_or("");
        engine::RemovePath(folder);
        return report;
    }
};

TEST_F(FirstLevelTest, WhoFightsWins) {
    std::ostringstream input;
    input << "at GAMEPLAY\n60 down finger 2 0.92 0.345\n63 up finger 2\n70 down finger 0.5 0.2\n";       // a tap on the trigger
    constexpr std::array places{0.35, 0.5, 0.65, 0.5};
    for (int turn = 0; turn < 200; ++turn) input << 80 + turn * 40 << " move finger " << places[std::size_t(turn) % places.size()] << " 0.2\n";
    EXPECT_THAT(Play(input.str()), testing::HasSubstr("\"RESULTS"));
}

TEST_F(FirstLevelTest, WhoDoesNothingLoses) { EXPECT_THAT(Play(""), testing::HasSubstr("\"GAME_OVER")); }

} // namespace
