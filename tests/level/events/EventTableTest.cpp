// Every kind of level event has a row in a file of rows/. A row is a list of timeline elements, or a map:
//
//     timeline    the elements. If one switches something on, a later one has to switch it off
//     record      more fields of the level's record
//     leaves      parts of the names in `Survey` whose values may stay changed after the event, such as "altitude"
//     error       text of an error that the event has to log
//     endsLevel   true if the event ends the level. Afterwards, only the speeds of time and the state of skipping are compared
#include "audio/SoundFxHandler.h"
#include "core/time/VaskTime.h"
#include "database/RecordTypes.h"
#include "engine/content/Data.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/sound/AudioMixer.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "frontend/results/IngameScreenManager.h"
#include "hud/HUDManager.h"
#include "level/events/stage/Event_LevelEnd.h"
#include "level/timeline/EventManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/MotionHandler.h"
#include "skills/pilot/PilotSkill.h"
#include "story/cutscenes/CinematicBarsController.h"
#include "story/cutscenes/ComicStripArea.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialogueBox.h"
#include "story/dialogue/ScrollingText.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/CrackedGlass.h"
#include "world/screen/FadeOverlay.h"
#include "world/screen/GameplayScreenFxOverlay.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"

#include <filesystem>
#include <fstream>

using namespace Vask;
using engine::Data;
using engine::ToText;

namespace {

std::filesystem::path RowsFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "../../tests/level/events/rows";
}

const std::map<std::string, Data>& Rows() {
    static const auto rows = [] {
        std::map<std::string, Data> all;
        for (const auto& file : std::filesystem::directory_iterator(RowsFolder())) {
            std::ifstream stream(file.path());
            engine::Problems problems;
            const Data read = engine::ParseYaml(std::string(std::istreambuf_iterator<char>(stream), {}), file.path().string(), problems).value_or(nullptr);
            if (!problems.IsEmpty()) throw std::runtime_error(problems.Lines().front());
            for (const auto& [name, row] : read.Members())
                if (!all.emplace(name.Text(), row.IsList() ? Data(Data::Map{{"timeline", row}}) : row).second)
                    throw std::runtime_error("two rows are called " + name.Text());
        }
        return all;
    }();
    return rows;
}

std::vector<std::string> RowNames() {
    std::vector<std::string> names;
    for (const auto& row : Rows()) names.push_back(row.first);
    return names;
}

/// Returns the names and values of all that events may change in a level, such as the zoom, the HUD and the state of each pilot.
std::map<std::string, std::string> Survey() {
    std::map<std::string, std::string> seen;
    const auto note = [&](const std::string& name, const auto&... values) { seen[name] = ToText(values...); };
    const auto round = [](float value) { return int(std::lround(value * 10)); };
    Ref game = GameController::Instance();
    Ref global = GlobalController::Instance();
    note("clocks", VaskTime::gameplayAndFX.GetTimeScale(), " ", VaskTime::player.GetTimeScale(), " ", VaskTime::levelExecution.GetTimeScale(), " ",
         global->skipTimeScale);
    note("skip", SkipHandler::Instance()->currentSkippingState, SkipHandler::Instance()->m_skippingAllowed);
    note("timeline", game->levelExecutionManager->GetExecutionIsBlocked(), game->IsLevelExecutionEnabled());
    note("state", game->currentGameState());
    note("gates", game->IsPlayerMotionEnabled(), game->IsShootingForWingmanAllowed(), game->IsShootingForRestAllowed(), MotionHandler::IsMotionForRestAllowed());
    note("skills", PilotSkill::globalSkillsToggle());
    note("vocals", SoundFxHandler::Instance()->triggeredVocalsAllowed());
    for (const char* name : {"Master", "EventSfxVolume_0", "EventSnippetVolume_0"})
        if (float decibels = 0; global->realAudioMixer && global->realAudioMixer->Get(name, decibels)) note(ToText("volume ", name), round(decibels));

    Ref camera = CameraSystem::Instance();
    note("zoom", round(camera->currentZoomFactor));
    note("focus", camera->focusTarget->name.Text(), camera->focusActive(), camera->scrollingEnabled);
    note("scroll", round(camera->GetLevelScrollSpeed()));
    note("cutscene", bool(game->currentCutsceneHandler));

    Ref effects = ScreenEffects::Instance();
    note("bars", effects->cinematicBars->currentBarState);
    note("cover", round(effects->fadeOverlay->GetCurrentColor().a), " ", round(effects->backgroundFx->gameplayScreenOverlay->overlay->color.a));
    note("comic", ComicStripArea::Instance()->backgroundImage->object->IsActive());
    note("talk", game->hudManager->dialogueBox->dialogueIsActive);
    note("introduction", IngameScreenManager::Instance()->screenCharacter->object->IsActive());
    note("scrolling text", bool(engine::FindAnywhere<ScrollingText>()));
    note("glass", round(effects->crackedGlass->GetCanvasAlpha()));
    for (const ButtonData& button : game->hudManager->availableButtons) note("hud " + button.Name, button.buttonIsActive);
    for (const TopDisplayData& display : game->hudManager->availableTopDisplays) note("hud " + display.Name, display.isCurrentlyVisible);

    for (Wingman* plane : WingmanManager::Instance()->GetLevelWingmen()) {
        const std::string who = ToText(plane->wingmanName, " ");
        const auto* player = dynamic_cast<PlayerAircraft*>(plane);
        const Color tint = plane->object->Find("Look")->Get<engine::SpriteRenderer>()->color;
        note(who + "immortal", plane->healthHandler->isImmortal());
        for (int i = 0; i < freedomCount; ++i) note(ToText(who, "free to ", Freedom(i)), plane->IsFreeTo(Freedom(i)));
        note(who + "motion", plane->motionHandler->useBaseMotion(), player && game->PlayerisEnslaved(player), plane->GetAircraftState(AircraftStateType::CUTSCENE));
        note(who + "guns", plane->shootingHandler->isActive, plane->shootingHandler->forceBlockShooting, plane->shootingHandler->isBlockedFromExternal());
        note(who + "colliders", plane->colliderHandler->MayBeTouched());
        note(who + "altitude", ALTITUDE::GetEnumFromAltitude(plane->altitude));
        note(who + "size", plane->object->Scale().x);
        note(who + "sway", round(plane->motionHandler->GetCurrentMaxTilt().y));
        note(who + "shown", plane->object->IsActive());
        note(who + "tint", round(tint.r), " ", round(tint.g), " ", round(tint.b), " ", round(tint.a));
    }
    return seen;
}

enum class Way { ToItsEnd, SkippedBefore, SkippedMidway, CutOff, Fails };

/// Ends the routines of all events but the one that ends the level, as if each had met an error.
void EndRoutines() {
    for (LevelEvent* event : engine::FindAllAnywhere<LevelEvent>(engine::ActiveOnly))
        if (!dynamic_cast<Event_LevelEnd*>(event)) event->StopAll();
}

class EventTableTest : public BattleTest, public testing::WithParamInterface<std::string> {
protected:
    void Play(const Data& row, Way way) {
        const bool isSkipped = way == Way::SkippedBefore || way == Way::SkippedMidway;
        const std::string open = isSkipped ? "EventData_CinematicBars: {}" : "", close = isSkipped ? "EventData_CinematicBars: {showBars: false}" : "";
        const std::string before = ToText("- {elements: [], delayToNext: 0.5}\n- {elements: [", open, "], delayToNext: ", isSkipped ? 2 : 0, "}\n");
        const Data block = Data::Map{{"elements", row["timeline"]}, {"delayCondition", "AllEventsDequeued"}};
        Open({.players = 2, .wingmen = 2,
              .timeline = ToText(before, engine::ToYaml(Data::List{block}), "\n- {elements: [", close, "]}"),
              .record = row["record"].IsNone() ? "" : engine::ToYaml(row["record"])});
        if (row["error"].IsText()) ExpectError(row["error"].Text());
        const auto atFirst = Survey();

        const LevelExecutionManager& timeline = *Game()->levelExecutionManager;
        const int rowBlock = timeline.GetMaxBlocks() - 2;
        if (way == Way::SkippedBefore) StepUntil(GameState::CUTSCENE);
        else StepUntil([&] { return timeline.GetCurrentBlockIndex() >= rowBlock; });
        if (way == Way::SkippedMidway) Step(2);
        if (isSkipped && State() == GameState::CUTSCENE && CinematicBarsController::OfLevel()->currentBarState != CinematicBarState::MOVING_OUT)
            SkipHandler::Instance()->StartSkipping(true);
        int frames = 0;
        StepUntil([&] {
            // When a level ends, it finishes all other events at once, like this.
            if (way == Way::CutOff && ++frames % 20 == 2)
                Game()->eventManager->ForceFinishAll([](const LevelEvent& event) { return dynamic_cast<const Event_LevelEnd*>(&event); });
            if (way == Way::Fails && ++frames % 20 == 2) EndRoutines();
            const bool isPlayed = timeline.GetCurrentBlockIndex() >= timeline.GetMaxBlocks() || (row["endsLevel"].Bool() && State() == GameState::RESULTS_SCREEN);
            return isPlayed && (!Game()->eventManager->eventsInQueue() || State() == GameState::RESULTS_SCREEN);
        }, 90);
        StepSeconds(4);

        auto atLast = Survey();
        for (const auto& [name, value] : atFirst) {
            const bool isLeft = std::ranges::any_of(row["leaves"], [&](const Data& part) { return name.find(part.Text()) != std::string::npos; });
            if (isLeft || (row["endsLevel"].Bool() && name != "clocks" && name != "skip")) continue;
            const bool hovers = name.ends_with("size") && std::abs(std::stof(atLast[name]) / std::stof(value) - 1) < 0.2f;
            if (atLast[name] != value && !hovers) ADD_FAILURE() << name << " was " << value << ", and is " << atLast[name];
        }
    }
};

} // namespace

TEST_P(EventTableTest, HoweverItEndsTheLevelGoesOnAsBefore) {
    for (const auto& [way, name] : {std::pair{Way::ToItsEnd, "to its end"}, {Way::SkippedBefore, "skipped before it begins"},
                                    {Way::SkippedMidway, "skipped while it runs"}, {Way::CutOff, "cut off"}, {Way::Fails, "its routine fails"}}) {
        SCOPED_TRACE(name);
        Play(Rows().at(GetParam()), way);
    }
}
INSTANTIATE_TEST_SUITE_P(, EventTableTest, testing::ValuesIn(RowNames()), [](const auto& row) { return row.param; });

TEST(EventTable, EveryEventHasItsRow) {
    std::string all;
    for (const auto& row : Rows()) all += engine::ToYaml(row.second["timeline"]);
    for (std::string_view kind : eventDataTypes) {
        if (!engine::ClassInfo::Find(ToText("Event_", kind))) continue;
        EXPECT_NE(all.find(ToText("EventData_", kind, ":")), std::string::npos) << kind << " has no row in tests/level/events/rows/";
    }
}

namespace {

class PrologueTest : public BattleTest, public testing::WithParamInterface<const char*> {
protected:
    static bool CanSkip() { return SkipHandler::Instance()->m_skippingAllowed && GameController::Instance()->currentGameState() == GameState::CUTSCENE; }
    bool IsEnding() const { return State() == GameState::LEVEL_SUCCESS; }

    void Begin() {
        Open({.level = GetParam(), .takeOff = false});
        frame = 0;
    }
    /// Steps until the condition holds, and kills the enemies meanwhile, because nobody steers.
    void PlayUntil(const std::function<bool()>& condition) {
        StepUntil([&] {
            if (IsEnding() || condition()) return true;
            if (++frame % 20 == 0 && State() == GameState::GAMEPLAY) KillEnemies();
            return false;
        }, 200);
    }
    /// Returns the state in which the cutscene that is playing leaves the game.
    std::map<std::string, std::string> AfterTheScene() {
        PlayUntil([&] { return State() == GameState::GAMEPLAY; });
        PlayUntil([&, end = frame + 150] { return frame >= end; });
        if (IsEnding()) return {};
        auto seen = Survey();
        std::erase_if(seen, [](const auto& entry) { return entry.first == "talk" || entry.first.ends_with("size"); });
        return seen;
    }

    int frame = 0;
};

} // namespace

// Plays the level again and again, and skips each cutscene in its first frame, then 900 frames later, and so on up to its end.
// With the environment variable SKIP_EVERY=10 the steps are only ten frames long, and the test takes long.
TEST_P(PrologueTest, ASkipLeavesTheGameAsTheWholeSceneDoes) {
    const int stride = std::getenv("SKIP_EVERY") ? std::atoi(std::getenv("SKIP_EVERY")) : 900;
    struct Scene {
        int first, last;
        std::map<std::string, std::string> afterwards;
    };
    std::vector<Scene> scenes;
    Begin();
    for (PlayUntil(CanSkip); !IsEnding(); PlayUntil(CanSkip)) {
        const int first = frame;
        PlayUntil([] { return !CanSkip(); });
        scenes.push_back({first, frame - 1, AfterTheScene()});
    }
    ASSERT_FALSE(scenes.empty());
    for (const Scene& scene : scenes)
        for (int at = scene.first; at < scene.last; at += stride) {
            SCOPED_TRACE(ToText("skipped in frame ", at));
            Begin();
            PlayUntil([&] { return frame >= at; });
            ASSERT_TRUE(CanSkip());
            SkipHandler::Instance()->StartSkipping(true);
            auto seen = AfterTheScene();
            ASSERT_EQ(seen.size(), scene.afterwards.size());
            for (const auto& [name, value] : scene.afterwards) EXPECT_EQ(seen[name], value) << name;
        }
}
INSTANTIATE_TEST_SUITE_P(, PrologueTest, testing::Values("LEVEL_ALLIES_00_00", "LEVEL_AXIS_00_00"), [](const auto& level) { return level.param; });
