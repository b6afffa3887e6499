#pragma once

#include "core/Singleton.h"
#include "core/constants/MainMenu.h"
#include "engine/base/BlockCount.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Event.h"
#include "frontend/hub/PlayerInfo.h"
#include "frontend/widgets/MenuTypes.h"
#include "input/HeldInput.h"

#include <optional>
#include <span>

namespace engine {
class AudioListener;
class CanvasGroup;
class Template;
}

namespace Vask {

class CampaignSelectionManager;
class ConsistentCanvasManager;
class DifficultyScreenManager;
class DlcPromoScreenManager;
class MenuAircraftFormationElement;
class MenuJoypadHandler;
class MenuSecretIsland;
class MenuTag;
struct AircraftSaveData;
struct LevelSaveData;
struct SaveProfile;

/// The hub of the main menu, there while its scene is open. It says which menu is on screen, builds that menu's column of
/// tags, opens the tags' screens, knows who plays, and starts levels. After the title comes the splash menu, with the options.
/// Its tag "Play" leads to the choice of a campaign, and then to the game menu, with the level map and the hangar.
class MainMenuController : public Singleton<MainMenuController> {
public:
    using MenuType = Vask::MenuType;
    using HighscoreType = Vask::HighscoreType;
    using MenuTagReference = Vask::MenuTagReference;
    using NavigationButton = Vask::NavigationButton;
    using NavigationButtonContainer = Vask::NavigationButtonContainer;
    using PlayerInfo = Vask::PlayerInfo;
    using Pad = PlayerInfo::Pad;
    using TagList = std::vector<MenuTagReference>;

    // ---- the scene
    Ref<engine::CanvasGroup> m_GlobalFadeGroup;         // holds the whole menu
    Ref<engine::AudioListener> m_AudioListener;
    Ref<CanvasManager> m_SplashCanvas;
    Ref<engine::CanvasGroup> m_SplashBackgroundGroup;   // until the first press, keeps clicks from the widgets behind it
    Ref<ConsistentCanvasManager> m_ConsistentCanvas;
    Ref<DifficultyScreenManager> m_DifficultyCanvas;
    Ref<CampaignSelectionManager> m_CampaignCanvas;
    Ref<DlcPromoScreenManager> m_DlcPromoScreen;
    Ref<MenuAircraftFormationElement> m_FormationPanel;
    Ref<MenuSecretIsland> m_SecretIsland;
    Ref<engine::Template> m_MenuTagPrefab, m_JoypadPrefab;
    TagList m_MenuTagsInSplash, m_MenuTagsInHelp, m_MenuTagsInHighscoreMenu, m_MenuTagsInDifficultyMenu;
    TagList m_MenuTagsInGameMenu;                       // the first tag must open the level map, the second the co-op screen
    NavigationButtonContainer m_NavigationButtonsInSplash, m_NavigationButtonsInGameMenu, m_NavigationButtonsInHelp, m_DifficultyNavButtons;
    float m_DistanceBetweenMenuTags = 86;
    float m_MenuTagSelectionTime = 0.1f;                // seconds in which tags move aside for an open screen, or back

    // ---- state that the menu's screens read and change
    MenuType m_CurrentMenuType = MenuType::SPLASH;
    bool m_PreSplash = true;                    // the title waits for the first press
    bool m_ShowCoOpScreen = false, m_ShowLevelSelection = false;        // screens that LateTick is to open
    bool m_CleanUpAnchor = false;               // tells the co-op screen that players 2 to 4 were removed
    bool m_IslandIsVisible = false;
    bool IsDlcInstalled = false;
    /// The aircraft that the menu shows, by the GUIDs of their records. AircraftHolder is their parent until they are shown.
    static inline engine::Static<engine::OrderedMap<std::string, Ref<SceneObject>>> AircraftInstances;
    static inline engine::Static<Ref<SceneObject>> AircraftHolder;

    engine::Event<CampaignFaction> OnCampaignChange;
    engine::Event<CampaignFaction, CampaignFaction> OnCampaignChangeWithInfo;       // from, to; fired before the change
    engine::Event<InputType> LastInputChanged;
    engine::Event<> OnDestroyMe;

    // ---- the menus
    /// Makes the menu visible, at the end of the start-up.
    void StartMainMenu();
    void ShowSplashMenu();
    /// Leaves the title, at the first press.
    void LeaveSplash();
    void InitializeSplashMenu(bool withSplash);
    void InitializeGameMenu();
    void InitializeHelpMenu();
    void InitializeHighscoreMenu();
    void InitializeDifficultyMenu();
    void InitializeCampaignMenu();
    void ContinueGame() { InitializeCampaignMenu(); }
    void LoadHelpMenu() { InitializeHelpMenu(); }
    void OpenCoOpSettings();
    void OpenLevelSelection();
    void OpenPromoScreen();
    void ClosePromoScreen();

    // ---- what is open
    /// Whether the column of tags has the focus.
    bool IsInSelection() const { return !GetOpenMenuTag(); }
    /// Whether something lies over the column or the open screen, and handles the Back button instead of the hub.
    bool IsCovered() const;
    /// True while any screen opens or closes.
    bool IsCanvasInTransition() const;
    /// Called by CanvasManager when a transition of any screen begins or ends.
    void NoteTransition(CanvasManager& screen, bool inTransition);
    /// Whether the hub asks for the difficulty, as it does before a new campaign.
    bool IsInDifficultyScreen() const { return m_CurrentMenuType == MenuType::DIFFICULTY; }
    bool IsInHighscoreScreen() const { return m_CurrentMenuType == MenuType::HIGHSCORE; }
    bool IsInCampaignSelection() const;
    /// Whether the menu takes input, nothing moves, and no loading screen or fade hides it. A question may be open over it.
    bool IsAtRest() const;

    // ---- the column
    std::vector<Ref<MenuTag>> m_MenuStates;     // the tags from top to bottom
    int m_CurSelectedTag = 0;
    Ref<MenuTag> m_CurHighlighted;              // under the pointer
    std::optional<int> m_SpecificTagToOpen;

    void CreateMenuTags(TagList& tagRefs);
    void PrevSelect() { MoveSelection(-1); }
    void NextSelect() { MoveSelection(1); }
    /// Opens m_SpecificTagToOpen as soon as nothing blocks it, or gives up after a second.
    void SelectSpecificTag() { SelectSpecificTagAfter(0); }
    void SelectSpecificTagAfter(float additionalDelay);
    void PressBack();
    void CloseCurrentCanvas(bool selectTag);
    /// Closes the open screen and moves the tags back, without the Back button's sound. The selection stays as it is.
    void CloseAllTagCanvases();
    /// Moves all tags back to their places.
    void MoveAllTags();
    MenuTag* GetOpenMenuTag() const;
    /// Deselects all tags but `except`, and sets m_CurSelectedTag to its index. Does not select `except`. Null changes nothing.
    void DeselectAllTags(MenuTag* except);
    void SetCurSelectedTag(MenuTag* tag);
    void DeselectTags();
    void FormationFlyIn();
    void FormationFlyOut();
    bool BlockBackButton() const { return IsCanvasInTransition() || backBlock; }
    /// Blocks the Back button for half a second.
    void DelaySecondClick();
    /// If a direction is still held, delays the selection's next step.
    void SwallowPress() { columnInput.Swallow(); }

    // ---- players. Functions that look for a slot or pad return null if there is none.
    static constexpr int maxPlayers = 4;
    std::shared_ptr<PlayerInput> m_KeyboardInput;

    /// In the order of their indices.
    static std::vector<Pad> ConnectedPads();
    /// Returns the slot that has this pad, or gives the pad to the first free slot. Null if no slot is free.
    PlayerInfo* RegisterNewDevice(const Pad& device);
    /// Frees all slots but that of the player who flies the leader.
    void DeRegisterAllPlayer();
    PlayerInfo* GetPlayerInfo(int index) const;
    PlayerInfo* GetPlayerInfoForPlayer(int number) const;
    PlayerInfo* GetPlayerInfoForWingman(WINGMAN_NAME pilot) const;
    PlayerInfo* GetPlayerInfoByDevice(const Pad& device) const;
    Pad GetGamepadDeviceForPlayernumber(int number) const;
    /// Registers the players of these slots for the next level. An empty list means all.
    void GeneratePlayerInput(std::vector<PlayerInfo*> slots = {});
    /// Creates a pad's icon, which the caller places.
    MenuJoypadHandler* GetMenuJoypadHandler(int playerNumber, bool multiplayerScreen);

    // ---- input of a slot; null means the first. During a transition, or if the slot is not connected, there is no input.
    using Slot = const PlayerInfo*;
    static constexpr float deadZoneOfMenus = GameConstants::MainMenu::DEADZONE;

    bool GetButtonDown(GamePadButton button, Slot slot = nullptr, bool includeMouse = false, bool includeKeyboard = true) const;
    bool GetButton(GamePadButton button, Slot slot = nullptr, bool includeKeyboard = true) const;
    float GetAxis(GamePadAxis axis, float deadZone = deadZoneOfMenus, Slot slot = nullptr, bool includeKeyboard = true) const;
    bool GetAxisPositiv(GamePadAxis axis, Slot slot = nullptr, float deadZone = deadZoneOfMenus, bool includeKeyboard = true) const;
    bool GetAxisNegativ(GamePadAxis axis, Slot slot = nullptr, float deadZone = deadZoneOfMenus, bool includeKeyboard = true) const;
    bool GetAnyButtonPressed(Slot slot = nullptr, bool includeKeyboard = true) const;
    bool GetAnyAxisMoved(Slot slot = nullptr, bool includeKeyboard = true) const;
    /// Whether the slot's device has this axis. Answers during a transition, too.
    bool IsAxisSupported(GamePadAxis axis, Slot slot = nullptr) const;
    void Vibrate(MenuVibrationType type, Slot slot = nullptr) const;

    // ---- the campaign
    CampaignFaction ChosenCampaign() const { return m_chosenCampaign; }
    void SetChosenCampaign(CampaignFaction side);
    /// Makes this side's campaign the current one of the profile.
    static void TakeCampaignOfProfile(CampaignFaction side);
    /// Sets the campaign, and puts its pilots' aircraft into the squad behind the menus.
    void ChangeCampaign(CampaignFaction side);
    /// The chosen side; in a level, the side that is played.
    static CampaignFaction Side();
    /// The selected profile, or null.
    static SaveProfile* Profile();
    /// A side's pilots, in the order of all menus. Empty for an invalid side.
    static std::span<const WINGMAN_NAME> WingmanOrder(CampaignFaction side);
    static std::span<const WINGMAN_NAME> ChosenCampaignWingman();
    static std::optional<int> IndexOfPilot(WINGMAN_NAME pilot);

    // These functions forward to UserProfileController, for the chosen side.
    WINGMAN_NAME GetWingmanNameByIndex(int index) const;
    LevelSaveData* GetLevelSaveDataByGUID(std::string_view guid) const;
    std::vector<LevelSaveData*> GetLevelSaveDataForChapter(int chapter) const;
    bool GetChapterLockState(int chapter) const;
    int GetLastPlayedChapter() const;
    int GetLastPlayedEpisodeNumer() const;
    Vec2 GetLastPlayedLevelPinPos() const;
    std::vector<AircraftSaveData*> GetAircraftSaveData() const;
    bool SetAircraftForWingman(WINGMAN_NAME pilot, std::string_view aircraftId);
    std::string GetAircraftIDByWingman(WINGMAN_NAME pilot) const;
    std::string GetPrologLevelID(CampaignFaction side) const;

    void ToggleSecretIsland(bool show, bool instant);
    void InitializeSkillScreenArea();
    /// Starts the level, unless this hub has started one already.
    void StartLevel(const std::string& levelGuid);
    void StartWithDifficulty();
    void StartProlog(CampaignFaction side);
    /// Starts the prologue and returns true, unless it has been played or there is none.
    bool StartPrologIfDue();
    /// If the game was closed before the end of a chapter's story or of the outro, starts it and returns true.
    bool ContinueStoryIfDue();

    // ---- the user who is signed in on the device
    void SetUserName(std::string name);
    void SetUserProfilePicture(engine::Sprite* picture);
    void OnUserChange();
    static bool IsDeviceHandheld() { return false; }

    void OnCreate() override;
    void Tick() override;
    void LateTick() override;
    void OnTeardown() override;

private:
    using Step = void (MainMenuController::*)();

    void OpenFirstMenu();
    void PreInitializeInternal(MenuType type);
    void InitializeOnce();
    /// Calls `build` once the tags of the previous menu have left.
    void WhenTagsHaveLeft(Step build);
    void ContinueSetUp();
    // The second half of each menu's set-up, for WhenTagsHaveLeft.
    void InitializeSplashMenu2();
    void InitializeGameMenu2();
    void InitializeHelpMenu2();
    void InitializeHighscoreMenu2();
    void InitializeDifficultyMenu2();
    void InitializeCampaignMenu2();
    void ShowWithoutTags(CanvasManager& screen);
    void PostInitializeInternal(bool withConsistentMenuTags);
    Routine FormationFlyInFrameDelay();
    bool IsReadyForInput();
    bool IsPromoOpen() const;
    void LeaveDifficultyMenu();
    Routine FollowTheTags();
    bool BringGameMenu();

    void SetUpTag(MenuTag& tag, MenuTagReference& reference, int index);
    MenuTag* SelectedTag() const;
    void MoveSelection(int step);
    void ReadColumnInput();
    void ReadBack();
    void OpenSpecificTag();
    Routine SelectAfterDelay(float additionalDelay);
    void LeaveMenu();
    void ReturnToColumn(bool selectTag);
    void SelectHighlightedTag();
    Routine BlockBackAWhile();

    void CreatePlayerSlots();
    bool LookForFirstPress();
    void KeepFirstPlayer();
    void TryRegisterFirstDevice(const Pad& device);
    void DisconnectionRequests(const Pad& device);
    void OnInputTypeChanged(InputType newInput);
    /// Returns the slot, or the first one for null. Returns null if the slot is not connected, and during any transition.
    Slot Listened(Slot slot) const;
    WINGMAN_NAME Leader() const;
    void ShowPortraits() const;

    CampaignFaction m_chosenCampaign = CampaignFaction::ALLIES;
    bool m_ShowSplash = true;                   // the title has yet to be shown
    bool m_IsPreInitialized = false;
    bool m_FullyInitialized = false;
    bool m_ContinousDlcCheckIsRunning = false;
    bool m_LevelStarted = false;
    float m_StartTime = 0.5f;                   // seconds until the menu takes input
    Step pendingSetUp = nullptr;
    engine::Block settingUp;                    // blocks all input while a menu is set up
    std::vector<Ref<CanvasManager>> screensInTransition;

    HeldInput columnInput;
    RoutineHandle backBlock, selecting;

    std::vector<std::unique_ptr<PlayerInfo>> m_PlayerInfo;
    double inputChangeBlockedUntil = 0;
};

} // namespace Vask
