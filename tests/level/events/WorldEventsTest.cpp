/*
 * Checks the events that change colors, light, clouds, weather and night lamps. The first case
 * only measures how long each event stays in the queue, with and without weather; the others look
 * at the result in sprite colors, a global drawing parameter and a lamp. Events of one case share
 * the level, so what one changes is what the next one finds.
 */
#include "engine/draw/Parameters.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "level/timeline/EventManager.h"
#include "support/game/BattleTest.h"
#include "wingmen/Wingman.h"
#include "world/background/LevelBackgroundLayer.h"
#include "world/background/LevelBackgroundManager.h"

using namespace Vask;

namespace {

class WorldEventsTest : public BattleTest {
protected:
    // The count is compared with the one before the event, so others still running do not prolong
    // the wait. The time is exact only if none of those ends meanwhile.
    float TimeOf(std::string_view event) {
        const EventManager& events = *Game()->eventManager;
        const int before = events.amountEventsInQueue();
        RunEvent(event);
        return StepUntil([&] { return events.amountEventsInQueue() <= before; }, 5);
    }
    // One active part in nearly pure red is enough; blue is not looked at.
    bool IsRed(WINGMAN_NAME pilot) const {
        return std::ranges::any_of(PlaneOf(pilot)->object->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly),
                                   [](const auto* part) { return part->color.r > 0.99f && part->color.g < 0.01f; });
    }
};

TEST_F(WorldEventsTest, EachEndsInItsTimeWhateverTheSkyLacks) {
    const struct {
        const char* event;
        float inRain, inClearSky;
    } rows[] = {{"EventData_ColorAction: {colorizeType: BOSS, eventDuration: 1}", 0, 0},
                {"EventData_ColorAction: {wingmanIdentity: IVRA_TELFORD, eventDuration: 1}", 0, 0},
                {"EventData_LevelColorChange: {eventDuration: 1}", 1, 1},
                {"EventData_NightLightToggle: {toggle: true, flickering: true, eventDuration: 1}", 1, 1},
                {"EventData_ChangeCloudDensity: {eventDuration: 1, waitForFinished: true}", 1, 1},
                {"EventData_ChangeCloudDensity: {eventDuration: 1, waitForFinished: false}", 0, 0},
                {"EventData_WeatherModification: {weatherType: STORM, weatherMod: 2, absoluteValue: true, eventDuration: 1}", 1, 0},
                {"EventData_WeatherModification: {weatherType: RAIN, turnOffType: true, eventDuration: 1}", 0, 0},
                {"EventData_WeatherModification: {turnOff: true}", 0, 0},
                // The event before has switched the weather off, so this one ends as soon as the rain has faded.
                {"EventData_WeatherModification: {weatherMod: 2, eventDuration: 60}", 1, 0},
                {"EventData_WeatherModification: {weatherMod: 2, eventDuration: 60}", 0, 0}};
    for (const bool rains : {true, false}) {
        Open({.record = rains ? "weatherData: {useWeather: true, useRain: true, useStorm: true}" : ""});
        // The rows have to run in this order, as the weather entries build on each other: once it
        // has been switched off and has faded, the last row finds nothing to change and ends at
        // once.
        for (const auto& row : rows) EXPECT_NEAR(TimeOf(row.event), rains ? row.inRain : row.inClearSky, 0.12f) << row.event;
    }
}

TEST_F(WorldEventsTest, ATintSparesWhomItNamesAndGoes) {
    using enum WINGMAN_NAME;
    Open({.wingmen = 2});
    StepSeconds(5);
    // The quotes keep YAML from taking # for the start of a comment. The tint takes 0.2 seconds
    // and resets after 2, so it is seen at 1 second and gone at 3.
    RunEvent("EventData_ColorAction: {colorizeType: ALL_WINGMEN_EXCEPT, wingmanIdentity: IVRA_TELFORD, colorActionColor: '#F00', eventDuration: 0.2, resetColorTime: 2}");
    StepSeconds(1);
    EXPECT_TRUE(IsRed(DORRAN_QUILL) && IsRed(HARLAN_ASHVALE));
    EXPECT_FALSE(IsRed(IVRA_TELFORD));
    StepSeconds(2);
    EXPECT_FALSE(IsRed(HARLAN_ASHVALE));
}

TEST_F(WorldEventsTest, TheMapBeginsInTheLevelsLightAndTakesAnother) {
    // The fallback of 1 differs from both expected values, so a parameter that was not set fails
    // the check.
    const auto saturation = [] { return engine::GlobalParameters().GetFloat(engine::ParameterId("_Saturation"), 1); };
    Open({.level = "LEVEL_ALLIES_01_01", .timeline = "[]", .record = "skyLight: {saturation: 0.25, nightLights: true}"});
    EXPECT_FLOAT_EQ(saturation(), 0.25f);
    TimeOf("EventData_LevelColorChange: {newSaturationValue: 0.75, eventDuration: 1}");
    Step(3);
    EXPECT_FLOAT_EQ(saturation(), 0.75f);

    auto* lamp = Make<engine::SpriteRenderer>();
    // The lamp has to be in the list before the event runs, otherwise it would not be switched.
    Game()->levelBackgroundManager->mapBackgroundLayer->nightLightRenderers.push_back(lamp);
    RunEvent("EventData_NightLightToggle: {toggle: true, flickering: true, eventDuration: 0.35}");
    int flips = 0;
    // The first look comes without a step, right after the event has started. Each round compares
    // the lamp with the round before; four changes from on lead over off, on and off back to on,
    // which is why it has to be lit at the end.
    for (bool wasOn = true; const int frames : {0, 8, 6, 6, 6}) {
        Step(frames);
        flips += std::exchange(wasOn, lamp->IsOn()) != lamp->IsOn();
    }
    EXPECT_EQ(flips, 4);
    EXPECT_TRUE(lamp->IsOn());
}

} // namespace
