#pragma once

#include "core/Singleton.h"
#include "core/types/CoreTypes.h"
#include "core/types/SaveTypes.h"
#include "engine/object/Event.h"

#include <array>
#include <memory>
#include <string>
#include <vector>

namespace engine {
class AudioMixer;
class Material;
}

namespace Vask {

class CampaignSpriteDictionary;
class CombatInfoSpriteCollection;
class FlightPathData;
class FontManager;
class GamePadDevice;
class GlobalFadeOverlay;
class GroundUnitSpawner;
class LevelData;
class MenuTag;
class Player;
class PlayerInput;
class TextAdjustmentManager;
class VaskStopwatch;

/// The font sizes of menu tags in a language.
struct MenuTagLocalizationInfo {
    Languages localizationLanguage = Languages::ENGLISH;
    int menuTagFontSize = 32;
    int pauseTagFontSize = 32;
};

/// The manager that lives for the whole run: game state, players, what to load next, and what all scenes share.
class GlobalController : public Singleton<GlobalController> {
public:
    // ---- game state
    GameState InternalCurrentGameState = GameState::INBETWEEN_LEVEL;    // SwitchGameState changes it
    engine::Event<GameState, GameState> GameStateChanged;               // from, to
    static inline engine::LevelStatic<bool> GameIsPaused = false;            // the pause menu is open

    /// False when this is the state already. Any state may follow any other.
    bool SwitchGameState(GameState newState);

    // ---- chance
    bool UseCustomSeed = false;             // else the run has a seed already, its own or a given one
    std::uint64_t RandomSeed = 0;

    // ---- players
    static constexpr int maxPlayers = 4;
    std::array<std::shared_ptr<Player>, maxPlayers> players;    // by player number less 1; an empty slot is null
    int RegisteredPlayerCount = 0;

    /// `playerNumber` counts from 1. It takes the place of whoever had this number; null for a number that there is not.
    std::shared_ptr<Player> AddPlayer(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName,
                                      std::string aircraftGUID, std::shared_ptr<GamePadDevice> device);
    /// False when the slot is taken, or when there is no such slot.
    bool SetPlayer(std::shared_ptr<Player> player, int index);
    /// Counts somebody who has no slot.
    void AddDummyPlayer() { ++RegisteredPlayerCount; }
    void ResetRegisteredPlayers();

    // ---- what to load
    Ref<LevelData> levelDataToLoad;
    std::string levelToLoadGuid;
    Ref<SceneObject> levelPrefab;               // the top of the level's background
    CampaignFaction selectedFaction = CampaignFaction::ALLIES;
    bool LoadMenu = false;                              // a menu or storybook load is under way
    bool m_MenuLoadingStarted = false;                  // and until the menu has started nobody asks for another one
    // How the menu opens.
    bool BackToSplash = false;
    bool GoToCampaignSelection = false;
    bool RemoveAdditionalPlayers = false;               // at the co-op screen
    bool StartWithSplashMenu = false;
    bool startFromMainMenu = false;                     // the level was not opened directly
    bool restartLevel = false;
    bool gameOverResults = false;                       // the results were opened from the game-over screen

    void LoadLevel(LevelData* levelData);
    /// A storybook when its path is given. Ignored while a menu is on its way.
    void LoadMainMenu(std::string storybookPath = {}, bool backToSplash = false, bool campaignSelection = false);
    void LoadStorybookScene(std::string storybookPath) { LoadMainMenu(std::move(storybookPath)); }
    /// Starts the game anew, from its first scene.
    void GoBackToSplash();

    /// Milliseconds of a frame that loading may take.
    static inline engine::Static<float> asyncLoadTimeLimit = 10.0f;
    static void SetAsyncLoadTimeLimit(float milliseconds);

    // ---- kept from level to level for whoever prepares the formations
    static inline engine::Static<Ref<SceneObject>> formationPrefab;
    static inline engine::Static<std::vector<Ref<FlightPathData>>> flightPathData;

    // ---- skipping
    float skipTimeScale = 1;                // what the time channels run faster by
    float timeMultiplier = 9999;
    bool fastForward = false;               // a skip is running

    void SpeedUpGlobalTimeScale();
    void ResetGlobalTimeScale();

    // ---- texts
    Ref<FontManager> fontManager;
    Ref<TextAdjustmentManager> textAdjustmentManager;
    std::vector<MenuTagLocalizationInfo> menuTagLocalizationInfoItems;
    int TagFontSize = 32;                   // the smallest one that a menu tag needs; all show it

    /// Texts on the screen follow, unless they are to be ignored.
    void ChangeLanguage(Languages language, bool ignoreCurrentTexts);
    /// Null for a language without sizes.
    const MenuTagLocalizationInfo* GetLocalizationTagInfo(Languages language) const;
    void RegisterFontSize(int size, MenuTag* menuTag);
    void ResetFontSize() { TagFontSize = 32; }

    // ---- shared by all scenes
    Ref<GlobalFadeOverlay> globalFadeOverlay;
    Ref<CampaignSpriteDictionary> swapperDictionary;    // none without the content that brings it
    Ref<CombatInfoSpriteCollection> combatInfoSpriteCollection;
    Ref<engine::Material> whiteningMaterial;
    Ref<engine::Material> GhostSpriteDefaultHighlightMaterial;
    Ref<engine::AudioMixer> realAudioMixer;
    std::shared_ptr<VaskStopwatch> PlaytimeStopwatch;
    bool isTabletVersion = false;

    // ---- the demo
    bool UnlimitedLives = false;
    std::vector<int> demoDifficultyLives;               // by difficulty
    bool openPromoScreen = false;

    // ---- ground units that join the battle once the level is ready
    void DelayGroundUnitRegistration(GroundUnitSpawner* unit);
    void RegisterDelayedGroundUnits();

    void OnCreate() override;

private:
    struct StateEffects;
    static const StateEffects& EffectsOf(GameState state);

    // What comes with some states beside the general effects.
    void ShowContinueScreen();
    void SucceedInLevel();
    void LoseGame();
    void LeaveLevel();
    void ShowLanguage();
    void RememberLastLevel();

    void StartLoadingScreen(std::string storybookPath, bool backToSplash);
    Routine OpenLoadingScreen(std::string storybookPath, bool backToSplash);

    std::vector<Ref<MenuTag>> m_ResizeTags;
    std::vector<Ref<GroundUnitSpawner>> DelayedGroundUnits;
};

} // namespace Vask
