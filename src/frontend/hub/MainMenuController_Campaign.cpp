/*
 * Keeps the menu in step with the chosen side, reads the profile's levels and aircraft for it, and
 * starts levels. The side is held twice, in m_chosenCampaign and in GlobalController's
 * selectedFaction, and SetChosenCampaign writes both before it refreshes portraits, slots and
 * formation. The prologue and the outro are started through StartLevel, which settles the players,
 * notes the level's id and hands over to the loading screen. A story book is loaded as a scene
 * instead, so ContinueStoryIfDue settles the players itself.
 */
#include "frontend/hub/MainMenuController.h"

#include "audio/MainMenuSoundHandler.h"
#include "content/platform/ReengagementScreen.h"
#include "database/DatabaseLoadingHelper.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Sprite.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/hub/ConsistentCanvasManager.h"
#include "frontend/hub/MenuAircraftFormationElement.h"
#include "frontend/screens/aircraft/AircraftScreenManager.h"
#include "frontend/screens/levels/MenuSecretIsland.h"
#include "frontend/screens/skills/SkillScreenManager.h"
#include "frontend/skins/CampaignSwappers.h"
#include "frontend/widgets/MenuTag.h"
#include "save/profile/CurrentProfile.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"
#include "save/statistics/GlobalStatisticsManager.h"

namespace Vask {

// Falls back to ALLIES while there is no GlobalController, so callers such as
// ChosenCampaignWingman still get a real side.
CampaignFaction MainMenuController::Side() {
    Ref global = GlobalController::Instance();
    return global ? global->selectedFaction : CampaignFaction::ALLIES;
}

SaveProfile* MainMenuController::Profile() { return CurrentProfile(); }

// The arrays are static because the returned span merely points at them and has to stay valid
// after the return. Their order gives the indices that IndexOfPilot returns.
std::span<const WINGMAN_NAME> MainMenuController::WingmanOrder(CampaignFaction side) {
    using enum WINGMAN_NAME;
    static constexpr WINGMAN_NAME allies[] = {DORRAN_QUILL, HARLAN_ASHVALE, IVRA_TELFORD, TAMSIN_LARKIN};
    static constexpr WINGMAN_NAME axis[] = {VARRO_KETTEL, LISBET_MORROW, CEDRIC_WENDEL, ELDRIC_DRESCHER};
    if (side == CampaignFaction::ALLIES) return allies;
    if (side == CampaignFaction::AXIS) return axis;
    // Any other side yields an empty span, for which IndexOfPilot returns nullopt.
    engine::LogError("Undefined CampaignFaction");
    return {};
}

std::span<const WINGMAN_NAME> MainMenuController::ChosenCampaignWingman() { return WingmanOrder(Side()); }

// The index counts within the current side: IVRA_TELFORD gives 2 for ALLIES, but nullopt for AXIS,
// whose list does not contain her.
std::optional<int> MainMenuController::IndexOfPilot(WINGMAN_NAME pilot) {
    const std::span<const WINGMAN_NAME> pilots = ChosenCampaignWingman();
    const auto found = std::ranges::find(pilots, pilot);
    return found == pilots.end() ? std::nullopt : std::optional(int(found - pilots.begin()));
}

// ---- choosing a side

void MainMenuController::TakeCampaignOfProfile(CampaignFaction side) {
    // Without a campaign for this side the current one stays. If several matched, the last would
    // win, as the loop does not stop at a match.
    for (const std::shared_ptr<CampaignSaveData>& campaign : Profile()->campaignSaveData)
        if (campaign->campaign == side) Profile()->currentCampaign = campaign;
}

void MainMenuController::SetChosenCampaign(CampaignFaction side) {
    // Listeners get the old and the new side, so this has to run before m_chosenCampaign is
    // overwritten.
    OnCampaignChangeWithInfo(m_chosenCampaign, side);
    // Both copies must change together: Side() reads the global one, while the profile queries
    // below use the member. The portraits, slots and formation are told to change without being
    // given a side, so it is stored first.
    GlobalController::Instance()->selectedFaction = m_chosenCampaign = side;
    if (Ref statistics = GlobalStatisticsManager::Instance()) statistics->Initialize(true);
    ShowPortraits();
    // Other sides hide the island at once. For ALLIES its state is left as it was.
    if (side != CampaignFaction::ALLIES) ToggleSecretIsland(false, true);
    for (const auto& slot : m_PlayerInfo) slot->ChangeCampaign();
    if (m_FormationPanel) m_FormationPanel->ChangeFormation();
    // Starts no music while the menu is set up after a level, because the loading screen does so.
    if (Ref music = MainMenuSoundHandler::Instance(); music && m_IsPreInitialized) music->CampaignChanged(side);
    // Comes last, so that listeners find the side stored and the menu already refreshed.
    OnCampaignChange(side);
}

void MainMenuController::ChangeCampaign(CampaignFaction side) {
    SetChosenCampaign(side);
    // WithInactive also finds the aircraft screen while its object is switched off.
    if (auto* hangar = object->GetInChildren<AircraftScreenManager>(engine::WithInactive)) hangar->InstantiateStartAircraft(side);
}

void MainMenuController::ShowPortraits() const {
    for (PortraitChanger* portrait : object->GetAllInChildren<PortraitChanger>(engine::WithInactive)) portrait->ChangeCampaign();
}

void MainMenuController::ToggleSecretIsland(bool show, bool instant) {
    // The flag is set even if there is no island object to show.
    m_IslandIsVisible = show;
    if (m_SecretIsland) m_SecretIsland->ShowMap(show, instant);
}

void MainMenuController::InitializeSkillScreenArea() {
    // The cast gives null for a tag with another kind of screen. The search ends at the first
    // skill screen.
    for (const MenuTagReference& tag : m_MenuTagsInGameMenu)
        if (Ref skills = tag.m_AssociatedCanvasManager.As<SkillScreenManager>()) return skills->InitializeSkillArea();
}

// ---- the profile's levels and aircraft

static UserProfileController& MenuProfiles() { return *UserProfileController::Instance(); }

WINGMAN_NAME MainMenuController::GetWingmanNameByIndex(int index) const { return UserProfileController::GetWingmanNameByIndex(index, m_chosenCampaign); }

// MenuProfiles() dereferences the instance without a test, so this query and those below need an
// existing UserProfileController.
LevelSaveData* MainMenuController::GetLevelSaveDataByGUID(std::string_view guid) const {
    return MenuProfiles().GetLevelSaveDataByGUID(guid, m_chosenCampaign);
}

std::vector<LevelSaveData*> MainMenuController::GetLevelSaveDataForChapter(int chapter) const {
    return MenuProfiles().GetLevelSaveDataForChapter(chapter, m_chosenCampaign);
}

bool MainMenuController::GetChapterLockState(int chapter) const { return MenuProfiles().GetChapterLockState(chapter, m_chosenCampaign); }

int MainMenuController::GetLastPlayedChapter() const { return MenuProfiles().GetLastPlayedChapter(m_chosenCampaign); }

int MainMenuController::GetLastPlayedEpisodeNumer() const { return MenuProfiles().GetLastPlayedEpisodeNumer(m_chosenCampaign); }

Vec2 MainMenuController::GetLastPlayedLevelPinPos() const { return MenuProfiles().GetLastPlayedLevelPinPos(m_chosenCampaign); }

std::vector<AircraftSaveData*> MainMenuController::GetAircraftSaveData() const { return MenuProfiles().GetAircraftSaveData(m_chosenCampaign); }

// No side is passed here. The pilot is enough to tell the sides apart, because the two lists in
// WingmanOrder have no pilot in common.
bool MainMenuController::SetAircraftForWingman(WINGMAN_NAME pilot, std::string_view aircraftId) {
    return MenuProfiles().SetAircraftForWingman(pilot, aircraftId);
}

std::string MainMenuController::GetAircraftIDByWingman(WINGMAN_NAME pilot) const { return MenuProfiles().GetAircraftIDByWingman(pilot); }

std::string MainMenuController::GetPrologLevelID(CampaignFaction side) const { return MenuProfiles().GetPrologLevelID(side); }

// ---- starting a level

void MainMenuController::StartLevel(const std::string& levelGuid) {
    // Tested before m_LevelStarted is set, so that a call without a level does not block a later
    // one.
    if (levelGuid.empty()) return engine::LogError("There is no level to start");
    // The first call sets the flag and goes on; a second one, from a double press for instance,
    // finds it set and returns.
    if (std::exchange(m_LevelStarted, true)) return;
    // Must come before GeneratePlayerInput, which skips a slot that has neither a pad nor the
    // keyboard.
    KeepFirstPlayer();
    GeneratePlayerInput();
    if (CampaignSaveData* campaign = UserProfile::Instance()->GetCampaignSaveData(Side())) campaign->lastPlayedLevelID = levelGuid;
    GlobalController::Instance()->levelToLoadGuid = levelGuid;
    LoadingScreen::Instance()->Initialize({}, false);
}

void MainMenuController::StartWithDifficulty() {
    // OpenSpecificTag makes the pressed tag the selected one before it calls OnSelect, so this is
    // the difficulty that was pressed. It is stored before StartProlog saves the profile.
    Profile()->mSelectedGameDifficulty() = SelectedTag()->m_Difficulty;
    StartProlog(m_chosenCampaign);
}

void MainMenuController::StartProlog(CampaignFaction side) {
    Ref profiles = UserProfile::Instance();
    if (CampaignSaveData* campaign = profiles->GetCampaignSaveData(side)) {
        // The first level is found by its numbers, not by its place in the list. It is unlocked
        // before the save below.
        const auto isFirst = [](const LevelSaveData& level) { return level.levelChapter == 1 && level.levelEpisode == 1; };
        if (const auto first = std::ranges::find_if(campaign->levelSaveData, isFirst); first != campaign->levelSaveData.end()) first->SetUnlocked(true);
    }
    profiles->SaveProfileData(0);
    StartLevel(GetPrologLevelID(side));
}

// Returns true once StartProlog has been called, and false if the prologue has been played or has
// no id.
bool MainMenuController::StartPrologIfDue() {
    if (Profile()->currentCampaign->prologPlayed) return false;
    // StartLevel would refuse an empty id too, but by then StartProlog would have unlocked the
    // first level, and this method would report a start that did not happen.
    if (GetPrologLevelID(m_chosenCampaign).empty()) {
        engine::LogError("Prolog is not Implemented - Skip to MainMenu");
        return false;
    }
    StartProlog(m_chosenCampaign);
    return true;
}

// The map, which follows every story, clears `newUnlocked`. So if the level after a story still has it, the game was closed
// before the end of that story. The outro itself has `newUnlocked` from its end until its story has been told.
bool MainMenuController::ContinueStoryIfDue() {
    const std::string outro = MenuProfiles().GetOutroID(m_chosenCampaign);
    // An outro that is due goes before any story that is still to be told.
    if (MenuProfiles().IsOutroDue(m_chosenCampaign)) {
        StartLevel(outro);
        return true;
    }
    const std::vector<LevelSaveData>& levels = UserProfile::Instance()->GetCampaignSaveData(m_chosenCampaign)->levelSaveData;
    // Starts at 1 because the level before is needed. If levels[3] has `newUnlocked`, the story is
    // that of levels[2], unless levels[3] is the outro, which then tells its own.
    for (std::size_t i = 1; i < levels.size(); ++i) {
        if (!levels[i].newUnlocked) continue;
        const LevelSaveData& won = levels[i].levelIdentity == outro ? levels[i] : levels[i - 1];
        const LevelData* last = DatabaseLoadingHelper::Instance()->GetLevelData(won.levelIdentity);
        // A level without data or without a story does not end the search; the next level with the
        // flag is tried.
        if (!last || last->levelOutroStorybookPath.empty()) continue;
        KeepFirstPlayer();
        GeneratePlayerInput();      // without players, the book would not hear pads
        // This bypasses StartLevel, so m_LevelStarted and lastPlayedLevelID stay as they are.
        GlobalController::Instance()->LoadStorybookScene(last->levelOutroStorybookPath);
        return true;
    }
    return false;
}

// ---- the user who is signed in on the device

void MainMenuController::SetUserName(std::string name) { m_ConsistentCanvas->UserName = std::move(name); }

void MainMenuController::SetUserProfilePicture(engine::Sprite* picture) { m_ConsistentCanvas->UserProfilePicture = picture; }

void MainMenuController::OnUserChange() {
    if (Ref screen = ReengagementScreen::Instance()) screen->ShowAndCheck();
}

} // namespace Vask
