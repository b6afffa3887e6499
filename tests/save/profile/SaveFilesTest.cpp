/*
 * Checks that the player's save file survives restarts, damage, failed writes and sudden death of
 * the process. Most tests start a profile, step some frames so that loading and saving can finish,
 * destroy it and look at the file; the number of player deaths marks which save is found there.
 * Beside the save lie a file with .new while writing, .last with the save before, and .bad with
 * what could not be read. The last tests use the save queue without a profile, one of them in
 * forked processes that a timer kills.
 */
#include "engine/base/Files.h"
#include "engine/content/Loading.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "save/profile/SaveQueue.h"
#include "save/profile/SaveText.h"
#include "save/profile/UserProfile.h"
#include "support/SceneTest.h"
#include "support/game/PlainNotice.h"

#include <array>
#include <chrono>
#include <filesystem>
#include <random>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

using namespace Vask;

namespace {

class SaveFilesTest : public SceneTest {
protected:
    // The folder's name contains the process id, so test processes running at the same time do not
    // share files.
    SaveFilesTest() { engine::SetDataFolder(folder); }
    ~SaveFilesTest() override { engine::RemovePath(folder); }

    /// Starts the game's profile as the first scene does.
    UserProfile* StartUp() {
        auto* user = Make<UserProfile>();
        user->Start(user->InitializeUserProfile());
        Step(20);
        return user;
    }

    /// Returns the number of player deaths in the save, or -1 if it cannot be read.
    static int Deaths(const std::string& path) {
        std::string reason;
        // A missing file is read as empty text, which is no save either and gives -1.
        auto profile = FromSaveText(engine::ReadFile(path).value_or(""), reason);
        return profile ? profile->statistics.PlayerDeathCount : -1;
    }

    const std::string folder = engine::ToText("/tmp/vask-saves-", ::getpid());
    const std::string path = folder + "/ryvex_savegame_0.ryvex";
};

TEST_F(SaveFilesTest, KeepsTheProfileFromRunToRun) {
    UserProfile* user = StartUp();
    ASSERT_TRUE(engine::FileExists(path)) << "a new profile is saved";
    ASSERT_EQ(user->selectedProfile->campaignSaveData.size(), 2u);
    user->SaveProfileData(0);
    user->selectedProfile->statistics.PlayerDeathCount = 5;     // saved, too, because the save begins only with the next frame
    Step();
    // The save took its values in the frame before, so this 6 must not reach the file. Destroying
    // the profile completes the save instead of dropping it.
    user->selectedProfile->statistics.PlayerDeathCount = 6;
    engine::DestroyNow(user->object);                           // while it saves
    EXPECT_EQ(Deaths(path), 5);

    user = StartUp();
    EXPECT_EQ(user->selectedProfile->statistics.PlayerDeathCount, 5);
    EXPECT_EQ(user->savedProfiles.size(), 1u);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
}

TEST_F(SaveFilesTest, SetsAsideWhatIsNoSave) {
    const std::string good = ToSaveText(SaveProfile());
    std::string references = "a0: &a0 [x, x, x, x, x, x, x, x, x, x]\n";
    // Each line refers ten times to the line before. The first holds 10 items, the second 100 and
    // the twelfth a million million, from a text of very modest size.
    for (int i = 1; i < 12; ++i) {
        references += engine::ToText("a", i, ": &a", i, " [");
        for (int j = 0; j < 10; ++j) references += engine::ToText(j ? ", " : "", "*a", i - 1);
        references += "]\n";
    }
    // One text of 900000 characters is referred to 20001 times. Written out, that is about 18
    // thousand million characters, though the file stays below one megabyte.
    std::string copiedText = "long: &t " + std::string(900000, 'x') + "\ncopies: [*t";
    for (int i = 0; i < 20000; ++i) copiedText += ", *t";
    // Pairs a file's content with words that the logged error must contain. The two binary rows
    // state their length, as a zero byte would otherwise end the text. The second of them begins
    // like a save in the older binary format.
    const std::pair<std::string, const char*> rows[] = {
        {"", "empty"},
        {good.substr(0, good.size() / 2), "its end is missing"},
        {good.substr(0, good.size() - 3), "its end is missing"},
        {"{\"name\": \"something else\"}", "no save"},
        {std::string("\x89PNG\r\n\x1A\n\0\0\0\rIHDR", 16), "Could not load"},
        {std::string("\x00\x01\x00\x00\x00\xFF\xFF\xFF\xFF\x01", 10) + "rest", "its end is missing"},
        {"campaignSaveData: " + std::string(100000, '[') + std::string(100000, ']'), "nested too deeply"},
        {references, "too large"},
        {std::string(3 << 20, '['), "too long"},
        {copiedText + "]\n", "too large"},
    };
    int number = 0;
    for (const auto& [text, reason] : rows) {
        // Without this, an error from an earlier row could satisfy the check.
        log.Clear();
        engine::WriteFileWhole(path, text);
        UserProfile* user = StartUp();
        EXPECT_EQ(user->selectedProfile->campaignSaveData.size(), 2u) << "a new profile";
        EXPECT_TRUE(log.Has(engine::LogLevel::Error, reason)) << reason << ", not " << log.Lines().front().text;
        // The first file set aside ends in .bad, the second in .bad2 and the tenth in .bad10, so
        // none takes the place of another.
        const std::string kept = path + (number++ ? engine::ToText(".bad", number) : ".bad");
        // Compared inside EXPECT_TRUE so that a failure does not print megabytes of text.
        EXPECT_TRUE(engine::ReadFile(kept) == text) << kept;
        EXPECT_EQ(Deaths(path), 0);
        engine::DestroyNow(user->object);
    }
}

TEST_F(SaveFilesTest, GoesBackToTheSaveBeforeADamagedOne) {
    UserProfile* user = StartUp();
    // Afterwards the save has 6 deaths and the one before it, in .last, has 5.
    for (int deaths : {5, 6}) {
        user->selectedProfile->statistics.PlayerDeathCount = deaths;
        user->SaveProfileData(0);
        Step(5);
    }
    engine::DestroyNow(user->object);
    const std::string good = engine::ReadFile(path).value(), last = engine::ReadFile(path + ".last").value();

    // One changed bit makes the file invalid YAML, or leaves a campaign without levels.
    for (const char* word : {"upgradeCoins:", "levelSaveData"}) {
        std::string damaged = good;
        // Position 12 is the last character of either word. The colon becomes an asterisk, which
        // breaks the YAML, and levelSaveData becomes levelSaveDatq, a name the game does not know.
        damaged[damaged.find(word) + 12] ^= 0x10;
        engine::WriteFileWhole(path, damaged);
        // The first start recovers the earlier save and must write it back. The second then finds
        // a good file and sets nothing aside, hence no .bad2.
        for (int start = 0; start < 2; ++start) {
            user = StartUp();
            EXPECT_EQ(user->selectedProfile->statistics.PlayerDeathCount, 5);
            EXPECT_EQ(Deaths(path), 5) << "the next start finds this save, too";
            EXPECT_EQ(engine::ReadFile(path + ".bad"), damaged);
            EXPECT_FALSE(engine::FileExists(path + ".bad2"));
            engine::DestroyNow(user->object);
        }
        engine::RemovePath(path + ".bad");
        // The starts above may have changed this file, and the next damage needs the save with 5
        // deaths again.
        engine::WriteFileWhole(path + ".last", last);
    }

    engine::RemovePath(path + ".last");
    // The text remains readable but is no longer what the game wrote. With no earlier save to go
    // back to, it is taken as it is.
    engine::WriteFileWhole(path, good + "# by hand\n");
    user = StartUp();
    EXPECT_EQ(user->selectedProfile->statistics.PlayerDeathCount, 6) << "a changed save is better than none";
    engine::DestroyNow(user->object);
}

TEST_F(SaveFilesTest, MedalsThatNobodyHasCountedRaiseTheLevelOnce) {
    UserProfile* user = StartUp();
    const int coins = user->selectedProfile->campaignSaveData[0]->upgradeCoins;
    user->selectedProfile->campaignSaveData[0]->collectedMedals = UserProfile::CurrentLevelUpStep(2);
    // The first restart counts the medals and grants 2 coins. The second must change neither level
    // nor coins, or players would be paid at each start.
    for (int start = 0; start < 2; ++start) {
        user->SaveProfileData(0);
        Step(5);
        engine::DestroyNow(user->object);
        user = StartUp();
        EXPECT_EQ(user->selectedProfile->campaignSaveData[0]->playerLevel, 3);
        EXPECT_EQ(user->selectedProfile->campaignSaveData[0]->upgradeCoins, coins + 2);
    }
}

TEST_F(SaveFilesTest, TellsOnceThatNothingCanBeSavedUntilItCan) {
    Make<GlobalController>()->InternalCurrentGameState = GameState::RESULTS_SCREEN;
    NoticePopup* notice = MakePlainNotice();
    UserProfile* user = StartUp();
    // A folder with the name of the file to be written first makes the save fail.
    const std::string inTheWay = path + ".new";
    // The player is told at the first failure but not at the next one in a row. A save that
    // succeeds in between makes the following failure news again.
    const struct {
        bool fails, isTold;
    } rows[] = {{false, false}, {true, true}, {true, false}, {false, false}, {true, true}};
    for (const auto& row : rows) {
        row.fails ? engine::CreateFolder(inTheWay) : engine::RemovePath(inTheWay);
        user->SaveProfileData(0);
        Step(10);
        EXPECT_EQ(NoticePopup::IsOpen(), row.isTold);
        // In rows without a notice the text is compared with itself, so this checks just the rows
        // that show one.
        EXPECT_EQ(notice->place->text, row.isTold ? folder : notice->place->text);
        notice->Confirm();
        Step();
    }
}

TEST_F(SaveFilesTest, LeavesAloneWhatCannotBeReadForTheMoment) {
    engine::CreateFolder(folder);
    std::filesystem::create_symlink("/proc/self/mem", path);        // a file that not even root can read
    UserProfile* user = StartUp();
    ASSERT_TRUE(user->selectedProfile) << "one can play all the same";
    user->SaveProfileData(0);
    Step(20);
    EXPECT_TRUE(std::filesystem::is_symlink(path));
    // The link is the sole entry: no file was set aside, and no new one was begun.
    EXPECT_EQ(engine::ListFolder(folder).size(), 1u);
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "nothing is saved"));
}

TEST_F(SaveFilesTest, WritesInTheOrderInWhichSavesBegan) {
    engine::Loading::SetSpread(true);
    SaveProfile slow, quick;
    slow.statistics.PlayerDeathCount = 1;
    for (int i = 0; i < 20000; ++i) slow.statistics.KilledAircraftTypes[i] = i;
    quick.statistics.PlayerDeathCount = 2;
    SaveQueue queue;
    auto first = queue.Begin(path, slow);
    auto second = queue.Begin(path, quick);
    while (!second->isDone) {
        queue.Advance();
        // Checked after each step: the small save may not be done before the large one, or the
        // older state would be written last.
        ASSERT_TRUE(first->isDone || !second->isDone);
    }
    EXPECT_EQ(Deaths(path), 2);
}

/// Saves once and reports that through a pipe, then saves again. A timer kills the process at some moment of the second save.
[[noreturn]] void SaveUntilKilled(const std::string& path, int count, int reports, std::uint32_t random) {
    using Clock = std::chrono::steady_clock;
    SaveProfile profile;
    auto save = [&] {
        profile.statistics.PlayerDeathCount = count;
        SaveQueue queue;
        queue.Begin(path, profile);
        queue.Finish();
        // Reported after Finish, so a number in the pipe stands for a save that is complete.
        if (::write(reports, &count, sizeof count) != sizeof count) ::_exit(1);
        ++count;
    };
    const auto start = Clock::now();
    save();
    const auto length = std::chrono::duration_cast<std::chrono::microseconds>(Clock::now() - start).count();
    // The delay is at least 1 microsecond, as 0 would switch the timer off, and at most as long as
    // the first save took: 1 to 4000 for a save of 4000. The limit of 900000 keeps it below a full
    // second, which this field may not reach.
    const itimerval death{.it_interval = {}, .it_value = {0, 1 + random % std::min<long>(length, 900000)}};
    ::setitimer(ITIMER_REAL, &death, nullptr);
    save();
    // If the second save ends before the timer, the process waits here, so that it still dies by
    // the signal.
    for (;;) ::pause();
}

TEST_F(SaveFilesTest, OutlivesBeingKilledAtAnyMoment) {
    SaveQueue().Begin(path, SaveProfile());     // so that the processes need not repeat the work of a run's first save
    std::mt19937 random(1);
    struct Game {
        std::string path;
        pid_t process = 0;
        int reports[2] = {};
        int saved = 0;
    };
    std::array<Game, 50> games;
    int cutShort = 0;
    for (int round = 0; round < 4; ++round) {
        for (Game& game : games) {
            game.path = engine::ToText(folder, "/", &game - games.data());
            ASSERT_EQ(::pipe(game.reports), 0);
            game.process = ::fork();
            if (game.process == 0) SaveUntilKilled(game.path, game.saved + 1, game.reports[1], std::uint32_t(random()));
            ::close(game.reports[1]);
        }
        for (Game& game : games) {
            int end = 0;
            ::waitpid(game.process, &end, 0);
            ASSERT_TRUE(WIFSIGNALED(end));
            int confirmed = 0;
            // Keeps the last number reported. The loop ends when nobody holds the writing end any
            // more: the child is dead, and the parent closed its own before the next fork, so no
            // later child has inherited it.
            while (::read(game.reports[0], &confirmed, sizeof confirmed) > 0) {}
            ::close(game.reports[0]);
            // A leftover .new file shows that the process died while writing.
            cutShort += engine::FileExists(game.path + ".new");
            const int found = Deaths(game.path);
            ASSERT_GT(confirmed, game.saved);
            // With 1 confirmed, the file may hold 1 or 2: the second save can be complete on disk
            // before its report is sent. Less would be a loss, and more is impossible, as no third
            // save begins.
            ASSERT_GE(found, confirmed) << "the last good save is lost";
            ASSERT_LE(found, confirmed + 1);
            // The next round continues from what is on disk, so its first save has a number not
            // seen before.
            game.saved = found;
        }
    }
    EXPECT_GT(cutShort, 0) << "none died while a file was being written";
}

} // namespace
