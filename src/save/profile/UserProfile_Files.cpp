#include "save/profile/UserProfile.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "frontend/popups/NoticePopup.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "save/previous/VOldUpdater.h"
#include "save/profile/SaveIcon.h"
#include "save/profile/SaveText.h"
#include "save/statistics/GlobalStatisticsManager.h"

#include <algorithm>
#include <cerrno>
#include <filesystem>
#include <set>

namespace Vask {

using engine::LogError;
using engine::Routine;
using engine::ToText;

namespace {

constexpr std::size_t largestSave = UserProfile::largestSave;

// Save files that could not be read, or that PutInPlace has written and nobody has loaded yet. The selected profile is not saved
// over them.
engine::Static<std::set<std::string>> unreadSaves;

std::string PathOfSave(int profileIndex) {
    return engine::JoinPath(engine::DataFolder(), ToText("ryvex_savegame_", profileIndex, ".ryvex"));
}
std::string PathOfDeveloperSave() { return engine::JoinPath(engine::DataFolder(), "RYVE_DEV_SAVEGAME_0.ryvex"); }

std::string PathOfReplaced() { return PathOfSave(0) + ".before"; }

std::shared_ptr<SaveProfile> ParseSave(std::string_view save, std::string& reason) {
    return VOldUpdater::IsOldSaveData(save) ? VOldUpdater::UpgradeSaveData(save, reason) : FromSaveText(save, reason);
}

/// Replaces an old save with one of today's, and keeps the old one beside it.
void ConvertOldSave(const std::string& path, std::string_view old, const SaveProfile& profile) {
    if (engine::WriteFileWhole(path + ".old", old)) engine::WriteFileWhole(path, ToSaveText(profile.Copy()));
}

/// Renames a damaged save, puts the previous save in its place, and returns that. Without a previous save, returns `rest`,
/// the readable part of the damaged one. The damaged file then keeps its name, unless `rest` is null.
std::shared_ptr<SaveProfile> GoBackToLast(const std::string& path, std::string_view reason, std::shared_ptr<SaveProfile> rest) {
    const std::optional<std::string> text = engine::ReadFile(SaveQueue::PathOfLast(path), largestSave);
    std::string reasonOfLast;
    const std::shared_ptr<SaveProfile> last = text ? ParseSave(*text, reasonOfLast) : nullptr;
    if (!last && rest) return rest;

    std::string place = path + ".bad";
    for (int number = 2; engine::FileExists(place); ++number) place = ToText(path, ".bad", number);
    engine::DuplicateFile(path, place);
    LogError("Could not load ", path, ": ", reason, ". It is now called ", engine::PathName(place));
    if (last) engine::WriteFileWhole(path, *text);
    else engine::RemovePath(path);
    NoticePopup::Tell(last ? "T_SAVE_DAMAGED" : "T_SAVE_LOST", place);
    return last;
}

/// Writes a save both to `path` and to the file of the previous save. Otherwise, if the file at `path` got damaged, the player
/// would get back the save that was replaced.
bool PutInPlace(const std::string& path, std::string_view save) {
    if (!engine::WriteFileWhole(path, save)) return false;
    unreadSaves->insert(path);
    engine::WriteFileWhole(SaveQueue::PathOfLast(path), save);
    return true;
}

bool IsTooLong(const std::string& path) {
    std::error_code unknown;
    return std::filesystem::file_size(path, unknown) > largestSave && !unknown;
}

/// Reads the save at `path` or, if that is damaged, the previous one. Returns null if there is no file, if the file cannot be
/// opened, or if both saves are damaged.
std::shared_ptr<SaveProfile> ReadSave(const std::string& path) {
    unreadSaves->erase(path);
    if (!engine::FileExists(path)) return nullptr;
    std::string reason;
    const std::optional<std::string> text = engine::ReadFile(path, largestSave);
    if (!text && !IsTooLong(path)) {
        unreadSaves->insert(path);
        LogError("Could not load ", path, ". It stays as it is, and nothing is saved until the game starts again");
        NoticePopup::Tell("T_SAVE_UNREADABLE", path);
        return nullptr;
    }
    std::shared_ptr<SaveProfile> profile;
    if (!text) reason = "it is too long";
    else if (text->empty()) reason = "it is empty";
    else profile = ParseSave(*text, reason);
    if (profile && VOldUpdater::IsOldSaveData(*text)) ConvertOldSave(path, *text, *profile);
    if (profile && !IsSealBroken(*text)) return profile;
    return GoBackToLast(path, profile ? "it has changed since it was written" : reason, profile);
}

} // namespace

void UserProfile::SaveProfileData(int profileIndex) {
    if (engine::Application::QuitRequested()) SaveAtOnce(profileIndex);     // there will be no frame for a routine
    else Start(SaveProfileDataInternal(profileIndex));
}

void UserProfile::SaveUnseen() {
    if (engine::Application::QuitRequested()) SaveAtOnce(0);
    else Start(Save(0, nullptr));
}

void UserProfile::SaveAtOnce(int profileIndex) {
    if (!selectedProfile || unreadSaves->contains(PathOfSave(profileIndex))) return;
    saves.Begin(PathOfSave(profileIndex), *selectedProfile);
    saves.Finish();
}

// After a save has failed, the icon must not tell the player that the game is being saved.
Routine UserProfile::SaveProfileDataInternal(int profileIndex) { return Save(profileIndex, hasFailed ? nullptr : SaveIcon::Instance()); }

Routine UserProfile::Save(int profileIndex, Ref<SaveIcon> icon) {
    const std::shared_ptr<int> saver = icon ? savers : nullptr;
    if (icon) icon->StartAnimation();
    co_await engine::NextFrame();       // what else changes in this frame shall be in the file

    if (selectedProfile && !unreadSaves->contains(PathOfSave(profileIndex))) {
        auto save = saves.Begin(PathOfSave(profileIndex), *selectedProfile);
        float time = 0;
        bool isLate = false;
        for (saves.Advance(); !save->HasText(); saves.Advance()) {
            co_await engine::NextFrame();
            time += engine::Time::deltaTime;
            if (time > 10 && !std::exchange(isLate, true)) LogError("Savegame creation is taking too long!");
        }
        if (isLate) LogError("Savegame creation finished after ", time, " seconds");
        for (saves.Advance(); !save->isDone; saves.Advance()) co_await engine::NextFrame();
        TellFailure(save->error);
        co_await engine::NextFrame();
    }
    if (icon && savers.use_count() == 2) icon->StopAnimation();
}

// Tells the player of a failure once, until a save works again.
void UserProfile::TellFailure(int error) {
    if (std::exchange(hasFailed, error != 0) || error == 0) return;
    const bool isFull = error == ENOSPC || error == EDQUOT;
    NoticePopup::Tell(isFull ? "T_SAVE_DISK_FULL" : "T_SAVE_FAILED", engine::DataFolder());
}

void UserProfile::UseLoaded(std::shared_ptr<SaveProfile> profile) {
    selectedProfile = profile;
    savedProfiles.push_back(profile);
    profile->optionsValues.Initialize();
}

Routine UserProfile::LoadPlayerData(int profileIndex) {
    saves.Finish();
    std::shared_ptr<SaveProfile> profile = ReadSave(PathOfSave(profileIndex));
    if (!profile) profile = ReadSave(PathOfDeveloperSave());
    co_await engine::NextFrame();
    if (profile) UseLoaded(profile);
}

void UserProfile::LoadPlayerDataSync(int profileIndex) {
    saves.Finish();
    if (std::shared_ptr<SaveProfile> profile = ReadSave(PathOfSave(profileIndex))) UseLoaded(profile);
}

std::shared_ptr<AsyncOp<bool>> UserProfile::SavegameExists(int profileIndex) {
    struct Look {
        static Routine At(AsyncOp<bool>* operation, std::string path) {
            const bool exists = engine::FileExists(path);
            co_await engine::NextFrame();
            operation->Finish(exists);
        }
    };
    auto operation = std::make_shared<AsyncOp<bool>>();
    operation->SetWork(Look::At(operation.get(), PathOfSave(profileIndex)));
    return operation;
}

std::optional<std::string> UserProfile::ReadSaveFile() {
    saves.Finish();
    return engine::ReadFile(engine::FileExists(PathOfSave(0)) ? PathOfSave(0) : PathOfDeveloperSave(), largestSave);
}

static double PlayTimeOf(const SaveProfile& profile) { return profile.statistics.TotalPlaytime + std::max(profile.axisStatistics.TotalPlaytime, 0.0); }

bool UserProfile::ReplaceSaveFile(std::string_view bytes) {
    std::string reason;
    const std::shared_ptr<SaveProfile> profile = bytes.size() <= largestSave ? ParseSave(bytes, reason) : nullptr;
    if (!profile || profile->campaignSaveData.empty()) return false;
    saves.Finish();
    const std::string path = PathOfSave(0);
    const std::shared_ptr<SaveProfile> replaced = ReadReplacedSave();
    const bool isWorthLess = replaced && selectedProfile && PlayTimeOf(*selectedProfile) < PlayTimeOf(*replaced);
    if (engine::FileExists(path) && !isWorthLess && !engine::DuplicateFile(path, PathOfReplaced())) return false;
    return PutInPlace(path, bytes);
}

std::shared_ptr<SaveProfile> UserProfile::ReadReplacedSave() {
    std::string reason;
    const std::optional<std::string> text = engine::ReadFile(PathOfReplaced(), largestSave);
    return text ? ParseSave(*text, reason) : nullptr;
}

bool UserProfile::BringReplacedSaveBack() {
    saves.Finish();
    const std::string path = PathOfSave(0), aside = path + ".aside";
    const std::optional<std::string> text = engine::ReadFile(PathOfReplaced(), largestSave);
    if (!text || !engine::DuplicateFile(path, aside) || !PutInPlace(path, *text)) return false;
    return engine::RenameFile(aside, PathOfReplaced());
}

Routine UserProfile::InitializeUserProfile() {
    if (selectedProfile && !selectedProfile->campaignSaveData.empty()) {
        PreloadData(true);
        CheckForUpdatedContent();
        GiveEarnedLevels();
        ValidateSkillCoins(*selectedProfile);
        co_return;
    }
    co_await LoadPlayerData(0);
    if (savedProfiles.empty()) {
        AddNewProfile();
        co_await SaveProfileDataInternal(0);
    }
    CheckForUpdatedContent();
    GiveEarnedLevels();
    ValidateSkillCoins(*selectedProfile);
    SortLevels();
    ShowLanguage();
}

void UserProfile::InitializeUserProfileStub() {
    if (selectedProfile && !selectedProfile->campaignSaveData.empty()) return;
    LoadPlayerDataSync(0);
    if (savedProfiles.empty()) AddNewProfile();
    CheckForUpdatedContent();
    SortLevels();
    ShowLanguage();
}

void UserProfile::SortLevels() {
    for (const auto& profile : savedProfiles) {
        for (const auto& campaign : profile->campaignSaveData) {
            std::stable_sort(campaign->levelSaveData.begin(), campaign->levelSaveData.end(), [](const auto& a, const auto& b) {
                return std::tie(a.levelChapter, a.levelEpisode) < std::tie(b.levelChapter, b.levelEpisode);
            });
        }
    }
}

void UserProfile::ShowLanguage() {
    Languages& language = selectedProfile->optionsValues.internalLanguae;
    // Uses the command line's language only once, because the profile is loaded again when a save comes from the cloud. By
    // then the player may have chosen another language.
    language = std::exchange(LevelLoadingHelper::wishes->language, std::nullopt).value_or(language);
    if (Ref global = GlobalController::Instance()) global->ChangeLanguage(language, false);
}

// Saves when the window is closed, so that players keep what they have won and chosen since the last save.
void UserProfile::OnCreate() {
    Singleton::OnCreate();
    engine::Application::AddQuitCallback([self = Ref(this)] {
        if (!self || !engine::Application::QuitRequested()) return;
        Event_LevelEnd::WinBeforeEnd();
        if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->CountPlaytime();
        self->SaveAtOnce(0);
    });
}

void UserProfile::OnTeardown() {
    saves.Finish();
    Singleton::OnTeardown();
}

} // namespace Vask
