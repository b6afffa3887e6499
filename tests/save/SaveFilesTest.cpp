/*
 * Runs the game's user profile and its save queue against real files in a folder of their own. The
 * tests start a profile, change its count of deaths, end it, and read the file back; that one
 * number tells which state reached the disk. They cover a normal restart, files that are no saves,
 * two saves at once, and a process that is killed while saving.
 */
#include "engine/base/Files.h"
#include "engine/content/Loading.h"
#include "save/SaveQueue.h"
#include "save/SaveText.h"
#include "save/UserProfile.h"
#include "support/SceneTest.h"

#include <csignal>
#include <fcntl.h>
#include <random>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Vask;

namespace {

class SaveFilesTest : public SceneTest {
protected:
    // The folder must be set before a profile starts, since that is where it looks for its save.
    SaveFilesTest() { engine::SetDataFolder(folder); }
    ~SaveFilesTest() override { engine::RemovePath(folder); }

    /// Starts the game's profile as the first scene does.
    UserProfile* StartUp() {
        auto* user = Make<UserProfile>();
        // Starting runs over several frames, so a few steps are made to let it load or create the
        // profile and save a new one.
        user->Start(user->InitializeUserProfile());
        Step(20);
        return user;
    }

    /// What the save holds; -1 when it cannot be read.
    int Deaths() const {
        std::string reason;
        // A missing file counts as an empty text, which is no save, and so gives -1 too.
        auto profile = FromSaveText(engine::ReadFile(path).value_or(""), reason);
        return profile ? profile->statistics.PlayerDeathCount : -1;
    }

    // In memory where there is such a place: hundreds of saves would keep a disk busy.
    const std::string folder = engine::ToText(engine::FolderExists("/dev/shm") ? "/dev/shm" : "/tmp", "/vask-saves-", ::getpid());
    const std::string path = folder + "/ryvex_savegame_0.ryvex";
};

TEST_F(SaveFilesTest, KeepsTheProfileFromRunToRun) {
    UserProfile* user = StartUp();
    ASSERT_TRUE(engine::FileExists(path)) << "a new profile is saved";
    ASSERT_EQ(user->selectedProfile->campaignSaveData.size(), 2u);
    user->SaveProfileData(0);
    user->selectedProfile->statistics.PlayerDeathCount = 5;     // later in the frame of the request
    Step();
    user->selectedProfile->statistics.PlayerDeathCount = 6;
    engine::DestroyNow(user->object);                           // while it saves
    // The save takes the state at the end of the frame in which it was asked for, so 5 is in and 6
    // is not. Destroying the object must still bring the save to its end.
    EXPECT_EQ(Deaths(), 5);

    user = StartUp();
    EXPECT_EQ(user->selectedProfile->statistics.PlayerDeathCount, 5);
    EXPECT_EQ(user->savedProfiles.size(), 1u);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(SaveFilesTest, SetsAsideWhatIsNoSave) {
    const std::string good = ToSaveText(SaveProfile());
    // Each list names the one before it ten times, so about 700 characters stand for 10^12 values
    // at the last level. The reader has to stop by size and not try to unfold them.
    std::string references = "a0: &a0 [x, x, x, x, x, x, x, x, x, x]\n";
    for (int i = 1; i < 12; ++i) {
        references += engine::ToText("a", i, ": &a", i, " [");
        for (int j = 0; j < 10; ++j) references += engine::ToText(j ? ", " : "", "*a", i - 1);
        references += "]\n";
    }
    // The two binary rows give their length because they contain zero bytes, at which a plain C
    // string would end.
    const std::pair<std::string, const char*> rows[] = {
        {"", "empty"},
        {good.substr(0, good.size() / 2), "its end is missing"},
        {good.substr(0, good.size() - 3), "its end is missing"},
        {"{\"name\": \"something else\"}", "no save"},
        {std::string("\x89PNG\r\n\x1A\n\0\0\0\rIHDR", 16), "Could not load"},
        {std::string("\x00\x01\x00\x00\x00\xFF\xFF\xFF\xFF\x01", 10) + "rest", "the game before"},
        {"campaignSaveData: " + std::string(100000, '[') + std::string(100000, ']'), "nested too deeply"},
        {references, "too large"},
        {std::string(17 << 20, 'x'), "cannot be read"},
    };
    int number = 0;
    for (const auto& [text, reason] : rows) {
        log.Clear();
        engine::WriteFileWhole(path, text);
        UserProfile* user = StartUp();
        EXPECT_EQ(user->selectedProfile->campaignSaveData.size(), 2u) << "a new profile";
        EXPECT_TRUE(log.Has(engine::LogLevel::Error, reason)) << reason << ", not " << log.Lines().front().text;
        // The first file set aside ends in ".bad", the next in ".bad2", then ".bad3": files from
        // earlier rounds are still there and must not be overwritten.
        const std::string kept = path + (number++ ? engine::ToText(".bad", number) : ".bad");
        EXPECT_TRUE(engine::ReadFile(kept) == text) << kept;
        EXPECT_EQ(Deaths(), 0);
        engine::DestroyNow(user->object);
    }
}

TEST_F(SaveFilesTest, WritesInTheOrderInWhichSavesBegan) {
    engine::Loading::SetSpread(true);
    SaveProfile slow, quick;
    slow.statistics.PlayerDeathCount = 1;
    // Makes the first save much longer than the second, so that the second would overtake it if
    // the queue did not keep the order.
    for (int i = 0; i < 20000; ++i) slow.statistics.KilledAircraftTypes[i] = i;
    quick.statistics.PlayerDeathCount = 2;
    SaveQueue queue;
    auto first = queue.Begin(path, slow);
    auto second = queue.Begin(path, quick);
    while (!second->isDone) {
        queue.Advance();
        ASSERT_TRUE(first->isDone || !second->isDone);
    }
    EXPECT_EQ(Deaths(), 2);
}

/// Saves again and again, tells which saves are done, and never returns.
[[noreturn]] void SaveForEver(const std::string& path, int count, int report) {
    ::prctl(PR_SET_PDEATHSIG, SIGKILL);
    // The count is sent before each save, and thus after the one before it was finished: the last
    // number in the pipe is a save known to be complete. The first one sent is the count it
    // started with.
    for (SaveProfile profile; ::write(report, &count, sizeof count) == sizeof count;) {
        profile.statistics.PlayerDeathCount = ++count;
        SaveQueue queue;
        queue.Begin(path, profile);
        queue.Finish();
    }
    ::_exit(1);
}

TEST_F(SaveFilesTest, OutlivesBeingKilledAtAnyMoment) {
    std::mt19937 random(1);
    // There must be a good save before the first kill, or there would be nothing to keep.
    engine::WriteFileWhole(path, ToSaveText(SaveProfile()));
    const auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < 10; ++i) engine::WriteFileWhole(path, ToSaveText(SaveProfile()));
    // The time for ten saves sets the range of the waiting below: up to a quarter of it, about two
    // and a half saves, so that kills fall into different moments of a save.
    const auto tenSaves = std::chrono::duration_cast<std::chrono::microseconds>(std::chrono::steady_clock::now() - start).count();

    int saved = 0;
    for (int kill = 0; kill < 200; ++kill) {
        int ends[2];
        ASSERT_EQ(::pipe(ends), 0);
        const pid_t child = ::fork();
        if (child == 0) SaveForEver(path, saved, ends[1]);
        ::close(ends[1]);
        int confirmed = -1;
        // Waits until the child has sent its first number, so the kill never comes before it runs.
        ASSERT_EQ(::read(ends[0], &confirmed, sizeof confirmed), ssize_t(sizeof confirmed)) << "it has begun";
        ::usleep(random() % (tenSaves / 4));
        ::kill(child, SIGKILL);
        ::waitpid(child, nullptr, 0);
        // Empties the pipe to get the last number sent. It ends because the child is gone and the
        // parent has closed its own writing end; otherwise the read would wait for ever.
        while (::read(ends[0], &confirmed, sizeof confirmed) > 0) {}
        ::close(ends[0]);

        const int found = Deaths();
        ASSERT_GE(found, confirmed) << "the last good save is lost";
        // One more than confirmed is right too: the kill may come after the file was replaced but
        // before the child could tell.
        ASSERT_LE(found, confirmed + 1);
        // The next child goes on counting from what is in the file, so its numbers fit the save it
        // finds.
        saved = found;
    }
    EXPECT_GT(saved, 0) << "the kills came before anything was saved";
}

} // namespace
