#include "save/profile/UserProfile.h"

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"
#include "flow/game/GlobalController.h"
#include "save/profile/SaveIcon.h"
#include "save/profile/SaveText.h"

#include <algorithm>
#include <filesystem>
#include <set>

namespace Vask {

using engine::LogError;
using engine::Routine;
using engine::ToText;

namespace {

// A save has some 100 KB.
constexpr std::size_t largestSave = 16 << 20;

// Saves that are there and could not be read. They may be intact, so nothing is written over them.
engine::Static<std::set<std::string>> unreadSaves;

std::string PathOfSave(int profileIndex) {
    return engine::JoinPath(engine::DataFolder(), ToText("ryvex_savegame_", profileIndex, ".ryvex"));
}
std::string PathOfDeveloperSave() { return engine::JoinPath(engine::DataFolder(), "RYVE_DEV_SAVEGAME_0.ryvex"); }

/// The game before this one wrote its saves in another form.
bool IsOldSaveData(std::string_view save) {
    constexpr std::string_view start("\x00\x01\x00\x00\x00\xFF\xFF\xFF\xFF\x01", 10);
    return save.starts_with(start);
}

/// Out of the way of the next save, and never over another one.
void SetAside(const std::string& path, std::string_view reason) {
    std::string place = path + ".bad";
    for (int number = 2; engine::FileExists(place); ++number) place = ToText(path, ".bad", number);
    engine::RenameFile(path, place);
    LogError("Could not load ", path, ": ", reason, ". It is now called ", engine::PathName(place));
}

bool IsTooLong(const std::string& path) {
    std::error_code unknown;
    return std::filesystem::file_size(path, unknown) > largestSave && !unknown;
}

/// Null without a file, and for one that cannot be used.
std::shared_ptr<SaveProfile> ReadSave(const std::string& path) {
    unreadSaves->erase(path);
    if (!engine::FileExists(path)) return nullptr;
    std::string reason;
    const std::optional<std::string> text = engine::ReadFile(path, largestSave);
    if (!text && !IsTooLong(path)) {
        unreadSaves->insert(path);
        LogError("Could not load ", path, ". It stays as it is, and nothing is saved until the game starts again");
        return nullptr;
    }
    if (!text) reason = "it is too long";
    else if (text->empty()) reason = "it is empty";
    else if (IsOldSaveData(*text)) reason = "it is of the game before this one";
    else if (auto profile = FromSaveText(*text, reason)) return profile;
    SetAside(path, reason);
    return nullptr;
}

} // namespace

void UserProfile::SaveProfileData(int profileIndex) { Start(SaveProfileDataInternal(profileIndex)); }

Routine UserProfile::SaveProfileDataInternal(int profileIndex) {
    const std::shared_ptr<int> saver = savers;
    Ref icon = SaveIcon::Instance();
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
        co_await engine::NextFrame();
    }
    if (icon && savers.use_count() == 2) icon->StopAnimation();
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

Routine UserProfile::InitializeUserProfile() {
    if (selectedProfile && !selectedProfile->campaignSaveData.empty()) {
        PreloadData(true);
        CheckForUpdatedContent();
        ValidateSkillCoins(*selectedProfile);
        co_return;
    }
    co_await LoadPlayerData(0);
    if (savedProfiles.empty()) {
        AddNewProfile();
        co_await SaveProfileDataInternal(0);
    }
    CheckForUpdatedContent();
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
    if (Ref global = GlobalController::Instance()) global->ChangeLanguage(selectedProfile->optionsValues.internalLanguae, false);
}

void UserProfile::OnTeardown() {
    saves.Finish();
    Singleton::OnTeardown();
}

} // namespace Vask
