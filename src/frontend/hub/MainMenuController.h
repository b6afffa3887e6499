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
/// tags, opens the screens behind them, knows who plays, and starts levels.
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
    Ref<engine::CanvasGroup> m_GlobalFadeGroup;         // all of the menu
    Ref<engine::AudioListener> m_AudioListener;
    Ref<CanvasManager> m_SplashCanvas;
    Ref<engine::CanvasGroup> m_SplashBackgroundGroup;   // catches pointers until the first press
    Ref<ConsistentCanvasManager> m_ConsistentCanvas;
    Ref<DifficultyScreenManager> m_DifficultyCanvas;
    Ref<CampaignSelectionManager> m_CampaignCanvas;
    Ref<DlcPromoScreenManager> m_DlcPromoScreen;
    Ref<MenuAircraftFormationElement> m_FormationPanel;
    Ref<MenuSecretIsland> m_SecretIsland;
    Ref<engine::Template> m_MenuTagPrefab, m_JoypadPrefab;
    TagList m_MenuTagsInSplash, m_MenuTagsInHelp, m_MenuTagsInHighscoreMenu, m_MenuTagsInDifficultyMenu;
    TagList m_MenuTagsInGameMenu;                       // the level map first, then the co-op screen
    NavigationButtonContainer m_NavigationButtonsInSplash, m_NavigationButtonsInGameMenu, m_NavigationButtonsInHelp, m_DifficultyNavButtons;
    float m_DistanceBetweenMenuTags = 86;
    float m_MenuTagSelectionTime = 0.1f;                // seconds in which a tag steps aside

    // ---- what screens read and write
    MenuType m_CurrentMenuType = MenuType::SPLASH;
    bool m_PreSplash = true;                    // the splash waits for the first press
    bool m_ShowCoOpScreen = false, m_ShowLevelSelection = false;        // wishes, served late in a frame
    bool m_CleanUpAnchor = false;               // for the co-op screen: its players were sent away
    bool m_IslandIsVisible = false;
    bool IsDlcInstalled = false;
    /// The aircraft that the menu shows, by the GUIDs of their records, and the object they are parked below.
    static inline engine::Static<engine::OrderedMap<std::string, Ref<SceneObject>>> AircraftInstances;
    static inline engine::Static<Ref<SceneObject>> AircraftHolder;

    engine::Event<CampaignFaction> OnCampaignChange;
    engine::Event<CampaignFaction, CampaignFaction> OnCampaignChangeWithInfo;       // from, to; before it has happened
    engine::Event<InputType> LastInputChanged;
    engine::Event<> OnDestroyMe;

    // ---- the menus
    /// At the end of the start-up. Until then the menu waits unseen.
    void StartMainMenu();
    void ShowSplashMenu();
    /// What the first press does.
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

    // ---- what is open; MenuStack knows it
    /// The column has the focus.
    bool IsInSelection() const { return !GetOpenMenuTag(); }
    /// Something lies over the column, or over the screen that it has opened, and Back is not the hub's.
    bool IsCovered() const;
    /// Any screen.
    bool IsCanvasInTransition() const;
    void NoteTransition(CanvasManager& screen, bool inTransition);
    /// At the first start of a side.
    bool IsInDifficultyScreen() const { return m_CurrentMenuType == MenuType::DIFFICULTY; }
    bool IsInHighscoreScreen() const { return m_CurrentMenuType == MenuType::HIGHSCORE; }
    bool IsInCampaignSelection() const;
    /// Nothing moves or covers it, and it takes input.
    bool IsAtRest() const;

    // ---- the column
    std::vector<Ref<MenuTag>> m_MenuStates;     // from the top
    int m_CurSelectedTag = 0;
    Ref<MenuTag> m_CurHighlighted;              // under the pointer
    std::optional<int> m_SpecificTagToOpen;

    void CreateMenuTags(TagList& tagRefs);
    void PrevSelect() { MoveSelection(-1); }
    void NextSelect() { MoveSelection(1); }
    /// Opens m_SpecificTagToOpen in the next frame.
    void SelectSpecificTag() { SelectSpecificTagAfter(0); }
    void SelectSpecificTagAfter(float additionalDelay);
    void PressBack();
    void CloseCurrentCanvas(bool selectTag);
    /// Without a sound, and the focus stays where it is.
    void CloseAllTagCanvases();
    void MoveAllTags();
    MenuTag* GetOpenMenuTag() const;
    /// It becomes the selected one.
    void DeselectAllTags(MenuTag* except);
    void SetCurSelectedTag(MenuTag* tag);
    void DeselectTags();
    void FormationFlyIn();
    void FormationFlyOut();
    bool BlockBackButton() const { return IsCanvasInTransition() || backBlock; }
    /// Back rests for half a second.
    void DelaySecondClick();
    /// What is held now is not for the column.
    void SwallowPress() { columnInput.Swallow(); }

    // ---- players. The look-ups give null where there is none.
    static constexpr int maxPlayers = 4;
    std::shared_ptr<PlayerInput> m_KeyboardInput;

    /// In the order of their slots.
    static std::vector<Pad> ConnectedPads();
    /// The slot that has it already, else the first that is free.
    PlayerInfo* RegisterNewDevice(const Pad& device);
    /// All but the leader's.
    void DeRegisterAllPlayer();
    PlayerInfo* GetPlayerInfo(int index) const;
    PlayerInfo* GetPlayerInfoForPlayer(int number) const;
    PlayerInfo* GetPlayerInfoForWingman(WINGMAN_NAME pilot) const;
    PlayerInfo* GetPlayerInfoByDevice(const Pad& device) const;
    Pad GetGamepadDeviceForPlayernumber(int number) const;
    /// Makes the players of a level of them; of all four where none are given.
    void GeneratePlayerInput(std::vector<PlayerInfo*> slots = {});
    /// A new object, for the caller to place.
    MenuJoypadHandler* GetMenuJoypadHandler(int playerNumber, bool multiplayerScreen);

    // ---- input of a slot, or of the first. All is at rest during a transition, and for a slot that is not connected.
    using Slot = const PlayerInfo*;
    static constexpr float deadZoneOfMenus = GameConstants::MainMenu::DEADZONE;

    bool GetButtonDown(GamePadButton button, Slot slot = nullptr, bool includeMouse = false, bool includeKeyboard = true) const;
    bool GetButton(GamePadButton button, Slot slot = nullptr, bool includeKeyboard = true) const;
    float GetAxis(GamePadAxis axis, float deadZone = deadZoneOfMenus, Slot slot = nullptr, bool includeKeyboard = true) const;
    bool GetAxisPositiv(GamePadAxis axis, Slot slot = nullptr, float deadZone = deadZoneOfMenus, bool includeKeyboard = true) const;
    bool GetAxisNegativ(GamePadAxis axis, Slot slot = nullptr, float deadZone = deadZoneOfMenus, bool includeKeyboard = true) const;
    bool GetAnyButtonPressed(Slot slot = nullptr, bool includeKeyboard = true) const;
    bool GetAnyAxisMoved(Slot slot = nullptr, bool includeKeyboard = true) const;
    /// Also during a transition.
    bool IsAxisSupported(GamePadAxis axis, Slot slot = nullptr) const;
    void Vibrate(MenuVibrationType type, Slot slot = nullptr) const;

    // ---- the campaign
    CampaignFaction ChosenCampaign() const { return m_chosenCampaign; }
    void SetChosenCampaign(CampaignFaction side);
    /// The profile and its statistics turn to this side.
    static void TakeCampaignOfProfile(CampaignFaction side);
    /// With the side's aircraft.
    void ChangeCampaign(CampaignFaction side);
    /// The chosen one; in a level, the one that is played.
    static CampaignFaction Side();
    /// The selected one; null without.
    static SaveProfile* Profile();
    /// The order of pilots in all menus; empty for what is no side.
    static std::span<const WINGMAN_NAME> WingmanOrder(CampaignFaction side);
    static std::span<const WINGMAN_NAME> ChosenCampaignWingman();
    static std::optional<int> IndexOfPilot(WINGMAN_NAME pilot);

    // The profile's answers for the chosen side; see UserProfileController.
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
    /// A hub starts one level at most.
    void StartLevel(const std::string& levelGuid);
    void StartWithDifficulty();
    void StartProlog(CampaignFaction side);
    /// The prologue, unless it has been played or there is none.
    bool StartPrologIfDue();

    // ---- the platform's user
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
    /// Runs the step once the tags that are there have left.
    void WhenTagsHaveLeft(Step build);
    void ContinueSetUp();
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
    /// Null while it is not to be heard.
    Slot Listened(Slot slot) const;
    WINGMAN_NAME Leader() const;
    void ShowPortraits() const;

    CampaignFaction m_chosenCampaign = CampaignFaction::ALLIES;
    bool m_ShowSplash = true;                   // it has yet to be shown
    bool m_IsPreInitialized = false;
    bool m_FullyInitialized = false;
    bool m_ContinousDlcCheckIsRunning = false;
    bool m_LevelStarted = false;
    float m_StartTime = 0.5f;                   // seconds until it takes input
    Step pendingSetUp = nullptr;
    engine::Block settingUp;                    // holds all input
    std::vector<Ref<CanvasManager>> screensInTransition;

    HeldInput columnInput;
    RoutineHandle backBlock, selecting;

    std::vector<std::unique_ptr<PlayerInfo>> m_PlayerInfo;
    double inputChangeBlockedUntil = 0;
};

} // namespace Vask
