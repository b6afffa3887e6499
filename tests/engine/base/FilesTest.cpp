/*
 * Exercises reading, writing, locking and path splitting on real files, then the preferences that
 * are stored on top of them. The fixture gives each of its tests an empty data folder and fresh
 * statics. ResetStatics also stands in for a restart of the game, so what is read after it must
 * come from disk. Failed writes are played in forked children, because a process keeps its file
 * limits once they are set.
 */
#include "engine/base/Files.h"
#include "engine/base/FolderLock.h"
#include "engine/base/Log.h"
#include "engine/base/Preferences.h"
#include "engine/base/Static.h"

#include <gtest/gtest.h>

#include <sys/resource.h>

#include <csignal>

using namespace engine;

namespace {

/// A data folder that is gone after the test.
class FilesTest : public testing::Test {
protected:
    // The statics go first, so the folder removed is the one the test will use. TearDown works the
    // other way round, while a folder set by the test is still known.
    void SetUp() override {
        ResetStatics();
        RemovePath(DataFolder());
    }
    void TearDown() override {
        RemovePath(DataFolder());
        ResetStatics();
    }

    std::string Path(std::string_view name) { return JoinPath(DataFolder(), name); }
};

// Lowers the limits of the whole process, so call it only in the child of a death test. A write
// past the limit raises SIGXFSZ, whose default action would also dump a core without the first
// limit.
void LimitFiles(rlim_t bytes) {
    rlimit noCore{0, 0}, limit{bytes, RLIM_INFINITY};
    setrlimit(RLIMIT_CORE, &noCore);
    setrlimit(RLIMIT_FSIZE, &limit);
}

}  // namespace

TEST_F(FilesTest, ReadsBackWhatWasWritten) {
    // The length is given because the zero byte would otherwise end the text after "a".
    std::string content("a\0b\n\xff", 5);
    content += std::string(200000, 'x');
    EXPECT_TRUE(WriteFileWhole(Path("saves/one/profile"), content));
    EXPECT_EQ(ReadFile(Path("saves/one/profile")), content);
    // The limit includes its own value: a file of exactly that size is read, and one byte less
    // fails below.
    EXPECT_EQ(ReadFile(Path("saves/one/profile"), content.size()), content);
    WriteFileWhole(Path("saves/empty"), "");
    EXPECT_EQ(ReadFile(Path("saves/empty")), "");
    EXPECT_EQ(ListFolder(Path("saves")), (std::vector<std::string>{"empty", "one/"}));

    LogCapture log;
    // An absent file is an ordinary answer and logs nothing. The four failures after the line
    // count log one error each.
    EXPECT_FALSE(ReadFile(Path("absent")));
    EXPECT_EQ(log.Lines().size(), 0u);
    EXPECT_FALSE(ReadFile(Path("saves/one/profile"), content.size() - 1));
    // The device never ends, so the limit must hold for the bytes read and not just for a size
    // asked beforehand.
    EXPECT_FALSE(ReadFile("/dev/zero", 5000));
    EXPECT_FALSE(ReadFile(Path("saves")));
    EXPECT_FALSE(WriteFileWhole(Path("saves/empty/below-a-file"), "x"));
    EXPECT_EQ(log.Count(LogLevel::Error), 4);
}

TEST_F(FilesTest, AFolderIsForOneAtATime) {
    // Outlives the inner scope, so the later Take also shows that a refused lock keeps no hold on
    // the folder.
    FolderLock second;
    {
        FolderLock first;
        EXPECT_TRUE(first.Take(DataFolder()));
        EXPECT_FALSE(second.Take(DataFolder()));
        EXPECT_TRUE(FolderLock().Take(Path("another")));
    }
    EXPECT_TRUE(FolderLock().Take(DataFolder()));
    EXPECT_TRUE(FolderLock().Take("/proc/none")) << "the game runs even where no file can be locked";
}

TEST_F(FilesTest, AKilledWriteLeavesTheOldFile) {
    // In this style the child is forked on the spot and runs only the given statement, so it finds
    // the file written below.
    GTEST_FLAG_SET(death_test_style, "fast");
    std::string path = Path("profile"), longer(100000, 'n');
    WriteFileWhole(path, "old");
    EXPECT_EXIT({ LimitFiles(5000); WriteFileWhole(path, longer); }, testing::KilledBySignal(SIGXFSZ), "");
    EXPECT_EQ(ReadFile(path), "old");

    auto fullDisk = [&] {
        // With the signal ignored, the write past 5000 bytes returns an error instead of killing
        // the process, much like a full disk.
        signal(SIGXFSZ, SIG_IGN);
        LimitFiles(5000);
        bool written = WriteFileWhole(path, longer);
        // The code is 0 only if the write reported failure and the old text is still there. _exit
        // leaves without running the exit handlers copied from the parent.
        _exit(written || ReadFile(path) != "old");
    };
    EXPECT_EXIT(fullDisk(), testing::ExitedWithCode(0), "Could not write");

    EXPECT_TRUE(WriteFileWhole(path, longer)) << "the remains of a killed write do not disturb the next one";
    EXPECT_EQ(ReadFile(path), longer);
    // A leftover of the killed write would show up here as a second name.
    EXPECT_EQ(ListFolder(DataFolder()), std::vector<std::string>{"profile"});
}

TEST_F(FilesTest, APlaceForSavesIsAWholePath) {
    // Copied into a string, because setenv may change the memory that getenv points to.
    const std::string home = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", DataFolder().c_str(), 1);
    // Both an empty and a relative XDG_DATA_HOME are passed over in favour of the folder below
    // HOME.
    for (const char* place : {"", "saves"}) {
        setenv("XDG_DATA_HOME", place, 1);
        EXPECT_EQ(PersistentFolder("vask"), Path(".local/share/vask")) << place;
    }
    setenv("HOME", home.c_str(), 1);
}

TEST(Paths, FallIntoParts) {
    // Only the last dot splits off an extension, and a leading dot does not count. A final slash
    // means an empty name, and the root keeps its slash as folder.
    struct { const char *path, *folder, *name, *stem, *extension; } cases[] = {
        {"a/b/c.png", "a/b", "c.png", "c", "png"}, {"c.tar.gz", "", "c.tar.gz", "c.tar", "gz"},
        {"/c", "/", "c", "c", ""}, {"a.b/c", "a.b", "c", "c", ""}, {".hidden", "", ".hidden", ".hidden", ""},
        {"a/", "a", "", "", ""}};
    for (auto& c : cases) {
        EXPECT_EQ(PathFolder(c.path), c.folder) << c.path;
        EXPECT_EQ(PathName(c.path), c.name) << c.path;
        EXPECT_EQ(PathStem(c.path), c.stem) << c.path;
        EXPECT_EQ(PathExtension(c.path), c.extension) << c.path;
        // Joining undoes the split except for "a/", whose name is empty.
        if (*c.name) { EXPECT_EQ(JoinPath(PathFolder(c.path), PathName(c.path)), c.path); }
    }
}

class PreferencesTest : public FilesTest {};

TEST_F(PreferencesTest, LastOverRuns) {
    EXPECT_EQ(Preferences::GetInt("skill", 4), 4);
    Preferences::SetInt("skill", -7);
    Preferences::SetString("name", "Jäger \"7\"");
    EXPECT_EQ(Preferences::GetInt("skill"), -7);
    EXPECT_TRUE(Preferences::Save());
    Preferences::SetInt("skill", 1);

    std::string folder = DataFolder();
    // Drops the unsaved 1 from memory, so the -7 below can only come from the file.
    ResetStatics();
    SetDataFolder(folder + "/");
    EXPECT_EQ(Preferences::GetInt("skill"), -7) << "only what was saved counts";
    EXPECT_EQ(Preferences::GetString("name"), "Jäger \"7\"");
    EXPECT_EQ(Preferences::GetInt("name", 9), 9) << "another type counts as absent";
    Preferences::Remove("skill");
    EXPECT_FALSE(Preferences::Has("skill"));
}

TEST_F(PreferencesTest, OnlyNumbersAndTextsAreKept) {
    // Lists nested 10000 deep: some 20000 lines at an average depth of 5000 would, at four spaces
    // a level, take 400 MB.
    WriteFileWhole(Path("preferences.json"), R"({"skill": 3, "deep": )" + std::string(10000, '[') + std::string(10000, ']') + "}");
    EXPECT_EQ(Preferences::GetInt("skill"), 3);
    ASSERT_FALSE(Preferences::Has("deep")) << "indented, it would be written back as 400 MB";
}

TEST_F(PreferencesTest, ABrokenFileIsSetAside) {
    // In turn an object cut short, an empty file, valid JSON that is no object, and bytes that are
    // no UTF-8.
    for (const char* broken : {"{\"skill\": 1", "", "[1, 2]", "\xff\xfe"}) {
        // Forgets what the last round loaded and saved, so that the new broken file is really
        // read.
        ResetStatics();
        WriteFileWhole(Path("preferences.json"), broken);
        LogCapture log;
        EXPECT_EQ(Preferences::GetInt("skill", 5), 5);
        EXPECT_EQ(log.Count(LogLevel::Warning), 1);
        EXPECT_EQ(ReadFile(Path("preferences.json.broken")), broken);
        Preferences::SetInt("skill", 2);
        EXPECT_TRUE(Preferences::Save());
    }
    ResetStatics();
    // 99999999999 does not fit into 32 bits, so it must give the default and not a wrapped number.
    WriteFileWhole(Path("preferences.json"), R"({"skill": 99999999999, "other": null})");
    EXPECT_EQ(Preferences::GetInt("skill", 5), 5) << "too large for a whole number";
}
