/*
 * Checks how a folder of loose files turns into the files that are shipped: plain files keep their
 * bytes, an .svg after a picture's name is drawn as that picture, and an .svg with a .yaml of the
 * same name becomes a film with sound. The fixture writes sources into an emptied folder and reads
 * them back through ReadLooseFiles, which gathers its complaints in the shared problems. One test
 * opens the results, the other feeds in sources that cannot be drawn.
 */
#include "packer/LooseFiles.h"

#include "engine/base/Files.h"
#include "engine/content/Data.h"
#include "engine/draw/Texture.h"
#include "engine/video/Movie.h"

#include <gtest/gtest.h>

using namespace packer;

namespace {

class LooseFilesTest : public testing::Test {
protected:
    // Members are initialized before this body runs, so folder is already set. The cache's folder
    // is not emptied here.
    LooseFilesTest() { std::filesystem::remove_all(folder); }

    void Write(const std::string& name, const std::string& content) {
        engine::CreateFolder((folder / name).parent_path().string());
        engine::WriteFileWhole((folder / name).string(), content);
    }
    std::map<std::filesystem::path, std::string> Read() { return ReadLooseFiles(folder, cache, problems); }

    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "files";
    Cache cache{std::filesystem::path(testing::TempDir()) / "cache"};
    engine::Problems problems;
};

constexpr char beep[] = "length: 1\nlayers: [{tone: sine, pitch: 440, sustain: 1}]\n";
// The red square covers half the picture. Its two discrete values split the time evenly, so it
// stands left in the first half and right in the second. The drawing names no duration; the length
// of 1 is in the sound's text.
constexpr char film[] = R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 32">
  <defs><svg class="still" id="ball" viewBox="0 0 10 10" width="32" height="32"><rect width="10" height="10" fill="#f00"/></svg></defs>
  <rect width="64" height="32" fill="#00f"/>
  <use href="#ball"><animate attributeName="x" values="0;32" calcMode="discrete"/></use>
</svg>)";

} // namespace

TEST_F(LooseFilesTest, AreTakenAsTheyAreOrDrawn) {
    Write("Texts/Thanks.txt", "thanks");
    Write("Users/dot.png.svg", R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 6 4"><rect width="6" height="4" fill="#0f0"/></svg>)");
    Write("Videos/Ball.mp4.svg", film);
    Write("Videos/Ball.mp4.yaml", beep);
    std::map<std::filesystem::path, std::string> files = Read();
    // The message is evaluated only on failure, when there is a first line to show.
    EXPECT_TRUE(problems.IsEmpty()) << problems.Lines()[0];
    // Four sources make three files, because the film's drawing and sound merge into one.
    ASSERT_EQ(files.size(), 3u);
    EXPECT_EQ(files["Texts/Thanks.txt"], "thanks");
    engine::Picture dot = engine::Picture::Decode(files["Users/dot.png"], "dot");
    ASSERT_EQ(dot.width, 6);
    EXPECT_EQ(dot.At(3, 2), (engine::Pixel{0, 255, 0, 255}));

    const std::string file = (folder / "ball.mp4").string(), made = files["Videos/Ball.mp4"];
    // The film exists only in memory until now, and Movie::Open wants a file.
    engine::WriteFileWhole(file, made);
    std::string problem;
    const std::unique_ptr<engine::Movie> movie = engine::Movie::Open(file, problem);
    ASSERT_TRUE(movie) << problem;
    EXPECT_NEAR(movie->Length(), 1, 0.1);
    EXPECT_TRUE(engine::Movie::SoundOf(file));
    for (double time : {0.2, 0.8}) {
        movie->GoTo(time);
        const std::vector<std::uint8_t>& pixels = movie->Scaled(64, 32);
        const bool isLeft = time < 0.5;
        // The index picks row 16 of 32 and column 8 or 56 of 64, at four bytes a pixel: red is
        // byte 0 and blue byte 2. The bound of 200 instead of 255 leaves room for what video
        // coding does to colors.
        EXPECT_GT(pixels[(16 * 64 + (isLeft ? 8 : 56)) * 4], 200) << "red at " << time;
        EXPECT_GT(pixels[(16 * 64 + (isLeft ? 56 : 8)) * 4 + 2], 200) << "blue at " << time;
    }
    // Reading again must give the same bytes, whether they are made anew or come from the cache.
    EXPECT_EQ(Read()["Videos/Ball.mp4"], made);
}

TEST_F(LooseFilesTest, WhatCannotBeDrawnIsTold) {
    // In turn: a film without sound, one 5 by 5 in size, one with an unknown tone, and one whose
    // drawing breaks off.
    const std::map<std::string, std::pair<std::string, std::string>> films = {
        {"silent", {film, ""}},
        {"odd", {R"(<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 5 5"/>)", beep}},
        {"false", {film, "layers: [{tone: trumpet}]"}},
        {"broken", {"<svg", beep}},
    };
    for (const auto& [name, parts] : films) {
        Write(name + ".mp4.svg", parts.first);
        if (!parts.second.empty()) Write(name + ".mp4.yaml", parts.second);
    }
    Write("picture.png.svg", "no drawing");
    EXPECT_TRUE(Read().empty());
    // One problem for each film and one for the picture: 4 + 1 = 5. Each has to name the folder,
    // so that its source can be found.
    EXPECT_EQ(problems.Lines().size(), films.size() + 1);
    for (const std::string& line : problems.Lines()) EXPECT_NE(line.find(folder.string()), line.npos) << line;
}
