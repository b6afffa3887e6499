/*
 * Holds the state that has to outlive a single scene: the registered players, the level or menu to
 * load next, the random seed, the language tools and the ground units whose registration is
 * delayed. OnCreate keeps the object across scene changes. LoadLevel and LoadMainMenu store what
 * is wanted and then go through StartLoadingScreen, which opens the loading scene if needed. The
 * delayed ground units collect here until GameController releases them at the end of its setup.
 */
#include "flow/game/GlobalController.h"

#include "content/ResourceUtil.h"
#include "core/ScreenShapes.h"
#include "core/VaskUtil.h"
#include "database/levels/LevelData.h"
#include "engine/app/Report.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/draw/Material.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "flow/loading/LoadingScreen.h"
#include "frontend/widgets/MenuTag.h"
#include "hud/labels/CombatInfoSpriteCollection.h"
#include "input/Player.h"
#include "story/text/FontManager.h"
#include "story/text/KeptLocale.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"
#include "units/ground/GroundUnitSpawner.h"

namespace Vask {

using engine::LogError;
using engine::LogInfo;

FIELDS(MenuTagLocalizationInfo, void, localizationLanguage, menuTagFontSize, pauseTagFontSize)
FIELDS(GlobalController, UpdateBaseMono, UseCustomSeed, RandomSeed, fontManager, textAdjustmentManager, globalFadeOverlay,
       menuTagLocalizationInfoItems, whiteningMaterial, GhostSpriteDefaultHighlightMaterial, realAudioMixer, demoDifficultyLives,
       openPromoScreen, combatInfoSpriteCollection)

static std::string StateName() {
    // Looks the controller up on each call instead of keeping a pointer, because the report may
    // ask for the state when there is no controller. The answer is then an empty string.
    Ref global = GlobalController::Instance();
    return global ? engine::NameOf(global->InternalCurrentGameState) : std::string();
}

void GlobalController::OnCreate() {
    Singleton::OnCreate();
    if (Instance() != this) return;         // this is a second controller, because its scene was loaded again
    engine::KeepAcrossScenes(object);
    engine::Report::Add("state", &StateName);
    isTabletVersion = IsTabletScreen();

    // A seed in the scene's settings replaces the controller's own.
    Ref settings = LevelLoadingHelper::Instance();
    if (settings && settings->useCustomSeed) {
        UseCustomSeed = true;
        RandomSeed = std::uint64_t(settings->customSeed);
    }
    // Without a custom seed the generator's own seed is read back, so that RandomSeed and the log
    // hold the number in use either way. Entering it as the custom seed starts the generator from
    // the same point again.
    if (UseCustomSeed) engine::Random::Play().Seed(RandomSeed);
    else RandomSeed = engine::Random::Play().GetSeed();
    LogInfo("Used Random Seed: ", RandomSeed);
}

// ---- players

std::shared_ptr<Player> GlobalController::AddPlayer(std::shared_ptr<PlayerInput> input, int playerNumber, WINGMAN_NAME wingmanName,
                                                    std::string aircraftGUID, std::shared_ptr<GamePadDevice> device) {
    // Numbers start at 1 and slots at 0, so player 1 goes to slot 0. A player already in the slot
    // is replaced, while SetPlayer leaves it in place.
    if (playerNumber < 1 || playerNumber > maxPlayers) {
        LogError("There is no player number ", playerNumber);
        return nullptr;
    }
    ++RegisteredPlayerCount;
    std::shared_ptr<Player>& slot = players[std::size_t(playerNumber - 1)];
    if (slot) LogInfo("Player already exists??");
    slot = std::make_shared<Player>(std::move(input), playerNumber, wingmanName, std::move(aircraftGUID), std::move(device));
    return slot;
}

// Takes the slot's index, which starts at 0, not a player number. False means that the index is
// out of range or that the slot is taken; its player then stays.
bool GlobalController::SetPlayer(std::shared_ptr<Player> player, int index) {
    if (index < 0 || index >= maxPlayers) {
        LogError("There is no player slot ", index);
        return false;
    }
    ++RegisteredPlayerCount;
    std::shared_ptr<Player>& slot = players[std::size_t(index)];
    if (slot) return false;
    slot = std::move(player);
    return true;
}

// The count is stored separately from the slots, so both have to be cleared together.
void GlobalController::ResetRegisteredPlayers() {
    RegisteredPlayerCount = 0;
    players = {};
}

// ---- what to load

void GlobalController::LoadLevel(LevelData* levelData) {
    // levelData must not be null. The level is stored before the loading screen starts, so that it
    // is in place when the game scene looks for it.
    levelDataToLoad = levelData;
    levelToLoadGuid = levelData->DBItemID;
    LogInfo("################  LOAD LEVEL ###########");
    LogInfo("Level to Load: ", levelData->DBItemSubFolder, "/", levelData->DBItemName);
    StartLoadingScreen({}, false);
}

void GlobalController::LoadMainMenu(std::string storybookPath, bool backToSplash, bool campaignSelection) {
    // A repeated call is dropped along with its arguments, so the first request decides where the
    // menu opens. This method doesn't clear the flag again.
    if (m_MenuLoadingStarted) return;
    m_MenuLoadingStarted = true;
    LoadMenu = true;
    BackToSplash = backToSplash;
    GoToCampaignSelection = campaignSelection;
    StartLoadingScreen(std::move(storybookPath), false);
}

void GlobalController::GoBackToSplash() { StartLoadingScreen({}, true); }

void GlobalController::StartLoadingScreen(std::string storybookPath, bool backToSplash) {
    if (Ref screen = LoadingScreen::Instance()) screen->Initialize(std::move(storybookPath), backToSplash);
    else Start(OpenLoadingScreen(std::move(storybookPath), backToSplash));
}

// The path is taken by value, as the routine resumes after its caller has returned. It runs on
// this controller, which is kept across scenes, and can therefore continue once the new scene is
// open. That scene must contain a LoadingScreen, because the result isn't checked.
Routine GlobalController::OpenLoadingScreen(std::string storybookPath, bool backToSplash) {
    std::shared_ptr<engine::AsyncOp> loading = engine::Scenes::LoadAsync("LoadingScene", engine::Scenes::Alone);
    co_await loading;
    LoadingScreen::Instance()->Initialize(std::move(storybookPath), backToSplash);
}

void GlobalController::SetAsyncLoadTimeLimit(float milliseconds) {
    // The limit is held in two places, so change it through this method to keep them equal.
    asyncLoadTimeLimit = milliseconds;
    ResourceUtil::AsyncLoadTimeLimit = milliseconds;
}

// ---- skipping

void GlobalController::SpeedUpGlobalTimeScale() {
    // Acts only at normal speed, so a repeated call changes nothing. The exact comparison works
    // because ResetGlobalTimeScale stores exactly 1.
    if (skipTimeScale != 1) return;
    fastForward = true;
    skipTimeScale = timeMultiplier;
}

void GlobalController::ResetGlobalTimeScale() {
    fastForward = false;
    skipTimeScale = 1;
}

// ---- texts

void GlobalController::ShowLanguage() {
    if (fontManager) fontManager->SwitchFonts();
    if (textAdjustmentManager) textAdjustmentManager->AdjustTexts();
}

// Lets the components in `kinds` write their texts again, in the new language. If several write the same text, the class that
// is listed last wins.
static void RefreshTexts() {
    // A class takes part if it is listed here by name, is known to ClassInfo and implements
    // ILocalized. If one of these is missing, it is passed over without a message. Only
    // ScrollingText is also searched for on inactive objects.
    static constexpr struct {
        const char* kind;
        engine::Search search = engine::ActiveOnly;
    } kinds[] = {{"NorviLocalize"}, {"MassLocalizer"}, {"MenuTag"}, {"MenuLocalizer"}, {"ButtonTemplate"}, {"MenuClickButton"},
                 {"OptionsStateElement"}, {"SpecialLocalizerMedalValue"}, {"ScrollingText", engine::WithInactive}, {"DialogueBox"}};
    for (const auto& [kind, search] : kinds) {
        const engine::ClassInfo* type = engine::ClassInfo::Find(kind);
        if (!type) continue;
        for (Component* component : engine::FindComponents(*type, search))
            if (auto* text = dynamic_cast<ILocalized*>(component)) text->ShowInCurrentLanguage();
    }
}

// The new texts have to be loaded before RefreshTexts, or the components would write the old
// language again. With ignoreCurrentTexts, what is on screen stays unchanged until it is next
// written.
void GlobalController::ChangeLanguage(Languages language, bool ignoreCurrentTexts) {
    LogInfo("Locale: ", language);
    ShowLanguage();

    static constexpr const char* locales[] = {"en_EN", "de_DE", "fr_FR", "es_ES", "it_IT", "ja_JA"};
    // The list must follow the order of Languages. A value beyond its end uses entry 0: with six
    // locales, 6 gives en_EN.
    const std::size_t index = std::size_t(language);
    const auto locale = Locale(std::string_view(locales[index < std::size(locales) ? index : 0]));
    Language::Load("Texts/Localize", locale);
    KeepLocale(locale);
    if (!ignoreCurrentTexts) RefreshTexts();
}

// The first match wins, and null means that there is no entry for the language. The pointer leads
// into the controller's own list, so it must not be kept across changes to that list.
const MenuTagLocalizationInfo* GlobalController::GetLocalizationTagInfo(Languages language) const {
    for (const MenuTagLocalizationInfo& info : menuTagLocalizationInfoItems)
        if (info.localizationLanguage == language) return &info;
    return nullptr;
}

// Gives the tags one common size, the smallest requested. If it stands at 30 and a tag registers
// 24, it drops to 24, and a later 28 leaves it there. The tags registered earlier are resized
// again, since the size may have changed for them too.
void GlobalController::RegisterFontSize(int size, MenuTag* menuTag) {
    VaskUtil::AddUnique(m_ResizeTags, Ref(menuTag));
    TagFontSize = std::min(TagFontSize, size);
    // Empty references have to go before the loop below, which uses each one without a check.
    std::erase_if(m_ResizeTags, [](const Ref<MenuTag>& tag) { return !tag; });
    for (const Ref<MenuTag>& tag : m_ResizeTags) tag->Resize();
}

// ---- ground units

void GlobalController::DelayGroundUnitRegistration(GroundUnitSpawner* unit) { VaskUtil::AddUnique(DelayedGroundUnits, Ref(unit)); }

// Marks the waiting units as not yet in the battle area. The list is then emptied, so that
// spawners of this level aren't handled again in the next.
void GlobalController::RegisterDelayedGroundUnits() {
    for (const Ref<GroundUnitSpawner>& spawner : DelayedGroundUnits)
        if (spawner && spawner->logicalGroundUnit) spawner->logicalGroundUnit->hadEnteredBattleArea = false;
    DelayedGroundUnits.clear();
}

} // namespace Vask
