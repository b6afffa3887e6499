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

/// The manager that lives until the program ends: game state, players, what to load next, and what all scenes share.
class GlobalController : public Singleton<GlobalController> {
public:
    // ---- game state
    GameState InternalCurrentGameState = GameState::INBETWEEN_LEVEL;    // SwitchGameState changes it
    engine::Event<GameState, GameState> GameStateChanged;               // from, to
    static inline engine::LevelStatic<bool> GameIsPaused = false;       // the pause menu is open

    /// Returns false if the game is in this state already. Any state may follow any other.
    bool SwitchGameState(GameState newState);

    // ---- random numbers
    bool UseCustomSeed = false;             // whether RandomSeed is given; otherwise the game draws a seed and stores it there
    std::uint64_t RandomSeed = 0;

    // ---- players
    static constexpr int maxPlayers = 4;
    std::array<std::shared_ptr<Player>, maxPlayers> players;    // index: player number - 1; null: an empty slot
    int RegisteredPlayerCount = 0;

    /// `playerNumber` counts from 1. A player who had this number is replaced. Returns null if there is no such number.
    std::shared_ptr<Player> AddPlayer(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName,
                                      std::string aircraftGUID, std::shared_ptr<GamePadDevice> device);
    /// Puts a player into an empty slot. Returns false if the slot is taken or does not exist.
    bool SetPlayer(std::shared_ptr<Player> player, int index);
    /// Raises RegisteredPlayerCount without filling a slot.
    void AddDummyPlayer() { ++RegisteredPlayerCount; }
    void ResetRegisteredPlayers();

    // ---- what to load
    Ref<LevelData> levelDataToLoad;
    std::string levelToLoadGuid;
    Ref<SceneObject> levelPrefab;               // the root object of the loaded background; no template, despite its name
    CampaignFaction selectedFaction = CampaignFaction::ALLIES;
    bool LoadMenu = false;                              // from LoadMainMenu until the loading screen closes
    bool m_MenuLoadingStarted = false;                  // from LoadMainMenu until the new scene begins; blocks further calls
    // Where the main menu opens. If none is set, it opens the level map.
    bool BackToSplash = false;                          // the title
    bool GoToCampaignSelection = false;
    bool RemoveAdditionalPlayers = false;               // the co-op screen, without players 2 to 4; never set
    bool StartWithSplashMenu = false;                   // the title, when the program has just started

    bool startFromMainMenu = false;                     // the level was not opened directly
    bool restartLevel = false;
    bool gameOverResults = false;                       // the last level's end screen was the game-over screen

    void LoadLevel(LevelData* levelData);
    /// Loads the main menu, or the storybook at this path. Ignored while a menu is loading.
    void LoadMainMenu(std::string storybookPath = {}, bool backToSplash = false, bool campaignSelection = false);
    void LoadStorybookScene(std::string storybookPath) { LoadMainMenu(std::move(storybookPath)); }
    /// Starts the game anew, from its first scene.
    void GoBackToSplash();

    /// Milliseconds of a frame that loading may take.
    static inline engine::Static<float> asyncLoadTimeLimit = 10.0f;
    static void SetAsyncLoadTimeLimit(float milliseconds);

    // ---- kept from level to level for the FormationPreloader
    static inline engine::Static<Ref<SceneObject>> formationPrefab;
    static inline engine::Static<std::vector<Ref<FlightPathData>>> flightPathData;      // never set

    // ---- skipping
    float skipTimeScale = 1;                // a factor for the clocks that a skip speeds up
    float timeMultiplier = 9999;            // skipTimeScale during a skip
    bool fastForward = false;               // a skip is running

    void SpeedUpGlobalTimeScale();
    void ResetGlobalTimeScale();

    // ---- texts
    Ref<FontManager> fontManager;
    Ref<TextAdjustmentManager> textAdjustmentManager;
    std::vector<MenuTagLocalizationInfo> menuTagLocalizationInfoItems;
    int TagFontSize = 32;                   // of all menu tags: the smallest size that one of them needs

    /// Loads the texts of a language. Texts on the screen change, too, unless `ignoreCurrentTexts` is set.
    void ChangeLanguage(Languages language, bool ignoreCurrentTexts);
    /// Returns null for a language without font sizes.
    const MenuTagLocalizationInfo* GetLocalizationTagInfo(Languages language) const;
    void RegisterFontSize(int size, MenuTag* menuTag);
    void ResetFontSize() { TagFontSize = 32; }

    // ---- shared by all scenes
    Ref<GlobalFadeOverlay> globalFadeOverlay;
    Ref<CampaignSpriteDictionary> swapperDictionary;    // pictures of the axis campaign; null if that is not installed
    Ref<CombatInfoSpriteCollection> combatInfoSpriteCollection;
    Ref<engine::Material> whiteningMaterial;
    Ref<engine::Material> GhostSpriteDefaultHighlightMaterial;
    Ref<engine::AudioMixer> realAudioMixer;
    std::shared_ptr<VaskStopwatch> PlaytimeStopwatch;
    bool isTabletVersion = false;

    // ---- the demo
    bool UnlimitedLives = false;
    std::vector<int> demoDifficultyLives;               // the lives for each GameDifficulty
    bool openPromoScreen = false;

    // ---- ground units that join the battle once the level is ready
    void DelayGroundUnitRegistration(GroundUnitSpawner* unit);      // never called
    void RegisterDelayedGroundUnits();

    void OnCreate() override;

private:
    struct StateEffects;
    static const StateEffects& EffectsOf(GameState state);

    // Called by SwitchGameState on the way into certain states.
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
