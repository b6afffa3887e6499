/*
 * Opens battles whose level record is overridden with cloud or weather settings, then steps time
 * and checks what is drawn, emitted and heard. Clouds are counted through the sprites under
 * CloudManager, and precipitation through the active particle system under WeatherManager, whose
 * rate, colour and speed show the effect of each call. Changes arrive as direct calls or as level
 * events, and most take time, so the steps run slightly longer than the requested duration before
 * the final value is checked.
 */
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "frontend/popups/PopupManager.h"
#include "support/game/BattleTest.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/CloudInstance.h"
#include "world/weather/CloudManager.h"
#include "world/weather/CloudSpace.h"
#include "world/weather/WeatherManager.h"

using namespace Vask;

namespace {

class SkyTest : public BattleTest {
protected:
    WeatherManager& Weather() const { return *Game()->weatherManager; }
    // Finds the active system afresh on each call. After another Open it has to be called again,
    // since a reference kept from before belongs to the earlier battle.
    engine::ParticleSystem& Falling() const { return *Weather().object->GetInChildren<engine::ParticleSystem>(engine::ActiveOnly); }
    void OpenWith(std::string_view weather, int players = 1) {
        Open({.players = players, .record = engine::ToText("weatherData: {useWeather: true, ", weather, "}")});
    }
    // Names are joined without a separator, so comparing with a single name also fails when the
    // same sound plays twice.
    static std::string HeardWeather() {
        std::string names;
        for (const engine::PlayedSound& sound : engine::Sound::Playing())
            if (sound.Group() && sound.Group()->Name().starts_with("Weather")) names += sound.Group()->Name();
        return names;
    }
    // Counts changes from dark to lit, one frame at a time: dark, lit, lit, dark, lit gives 2. A
    // flash already burning when the count starts is included, because wasLit begins as false.
    int CountFlashes(float seconds) {
        int flashes = 0;
        for (bool wasLit = false; seconds > 0; seconds -= 1 / 60.0f, Step()) {
            const bool isLit = Weather().weatherBackground->IsEnabled();
            flashes += isLit && !wasLit;
            wasLit = isLit;
        }
        return flashes;
    }
    static std::vector<engine::SpriteRenderer*> ShownClouds() {
        auto clouds = CloudManager::Instance()->object->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly);
        std::erase_if(clouds, [](const engine::SpriteRenderer* cloud) { return !cloud->IsOn(); });
        return clouds;
    }
};

// The clouds of an altitude lie in 18 patches of sky. At full density, 6 of them have 20 clouds each, and 12 have 10.
constexpr char cloudy[] = R"(
    cloudsActive: true
    cloudLayerSettingsTop: {m_AnchorCount: 20, m_InitialDensity: 100}
    cloudLayerSettingsMed: {m_AnchorCount: 20, m_InitialDensity: 50}
    cloudLayerSettingsLow: {m_AnchorCount: 20, m_InitialDensity: 0})";

TEST_F(SkyTest, CloudsAreThoseOfTheCamerasAltitude) {
    Open({.record = engine::ToText(cloudy, "\n    initialPlayerAltitudeEnum: MIDDLE")});
    StepSeconds(0.5f);
    // Full density is 6 * 20 + 12 * 10 = 240 clouds, and the middle altitude has half of that.
    EXPECT_EQ(ShownClouds().size(), 120u);
    // The altitude is taken by reference because onLayerChange wants a pointer to it.
    const auto change = [&](ALTITUDE& to, float seconds) {
        CameraSystem::Instance()->onLayerChange(&to, 2);
        StepSeconds(seconds);
        return ShownClouds().size();
    };
    // One second into a change of two, the 120 clouds of the middle altitude are still there
    // beside the 240 of the high one.
    EXPECT_EQ(change(ALTITUDE::HIGH, 1), 360u) << "both, while they fade";
    EXPECT_EQ(change(ALTITUDE::MIDDLE, 3), 120u) << "back before they had gone";
    EXPECT_EQ(change(ALTITUDE::LOW, 3), 0u);

    // Changes an altitude the camera is not at, so nothing may appear until it goes there.
    RunEvent("EventData_ChangeCloudDensity: {m_TargetAltitude: HIGH, m_NewCloudDensity: 12, m_UpdateCloudColor: true, m_NewCloudColor: [1, 0, 0], eventDuration: 1}");
    StepSeconds(2);
    EXPECT_EQ(ShownClouds().size(), 0u);
    // Each patch rounds down by itself: 12 % of 20 is 2 and of 10 is 1, so 6 * 2 + 12 * 1 = 24,
    // not the 28 that 12 % of 240 would give.
    ASSERT_EQ(change(ALTITUDE::HIGH, 3), 24u);
    for (const auto* cloud : ShownClouds()) {
        const Vec3 scale = cloud->object->LocalScale();
        // A cloud may be mirrored, which makes x negative, so only its size is compared.
        EXPECT_EQ(Vec2(std::abs(scale.x), scale.y), Vec2(scale.z)) << "neither stretched nor turned";
        EXPECT_EQ(cloud->object->LocalAngles(), Vec3(0));
        EXPECT_EQ(cloud->color.g, 0);
        EXPECT_TRUE(cloud->color.a >= 0.4f && cloud->color.a <= 0.9f) << cloud->color.a;
    }
}

TEST_F(SkyTest, CloudsDriftAtTwoSpeedsAndNeverRunOut) {
    Open({.record = engine::ToText(cloudy, "\n    initialPlayerAltitudeEnum: HIGH\n    scrollSpeed: 2")});
    StepSeconds(0.5f);
    CloudManager::Instance()->object->SetPosition({5, 0, 0});       // the view has panned
    Step();
    CloudManager::Instance()->ResetCloudPositions();
    StepSeconds(1);
    const auto spaces = CloudManager::Instance()->object->GetAllInChildren<CloudSpace>(engine::ActiveOnly);
    ASSERT_EQ(spaces.size(), 18u);
    const float scroll = CameraSystem::Instance()->GetLevelScrollSpeed();
    EXPECT_NEAR(spaces[4]->object->Position().x, 0, 0.1f) << "they belong to the battle area, not to the view";
    // After one second the drift equals the speed: at a scroll of 2 this patch is at -3.4 and the
    // other at -3.
    EXPECT_NEAR(spaces[4]->object->LocalPosition().y, -scroll - 1.4f, 0.1f);
    EXPECT_NEAR(spaces[13]->object->LocalPosition().y, -scroll - 1, 0.1f);
    // Runs both ways, long enough for the clouds of the start to leave the view, so those counted
    // must have been brought round.
    for (const float speed : {20.0f, -20.0f}) {
        CameraSystem::Instance()->ChangeBackgroundScrollSpeed(speed);
        StepSeconds(5);
        const engine::Bounds view = engine::Camera::Main()->View();
        EXPECT_GT(std::ranges::count_if(ShownClouds(), [&](auto* cloud) { return view.Contains2D(cloud->object->Position()); }), 15) << speed;
    }
}

TEST_F(SkyTest, EachWeatherIsThereFromTheStartWithItsSound) {
    const struct {
        const char* weather;
        bool isWindy;
        const char* sound;
    } rows[] = {{"useRain: true", false, "WeatherRainHeavy"},
                {"useRain: true, rainStrength: 0.5, useStorm: true, stormStrength: 1", true, "WeatherRainLight"},
                {"useSnow: true", false, ""},
                {"useSnow: true, useBlizzard: true, useStorm: true, stormStrength: 1", true, "WeatherBlizzard"},
                {"useFog: true", false, ""}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.weather);
        OpenWith(row.weather);
        // Checked before any time is stepped, so the weather must already fill the air when the
        // battle opens.
        EXPECT_GT(Falling().Particles().size(), 20u);
        EXPECT_EQ(Falling().forceX.max != 0, row.isWindy);
        // Looks 4 s and 13 s after the start, so a sound that stops early or starts a second time
        // is caught.
        for (const float seconds : {4.0f, 9.0f}) {
            StepSeconds(seconds);
            EXPECT_EQ(HeardWeather(), row.sound);
        }
    }
}

TEST_F(SkyTest, ABlizzardAtNightTakesFewDrawCalls) {
    Open({.level = "LEVEL_ALLIES_01_01", .record = R"(
        skyLight: {nightLights: true}
        weatherData: {useWeather: true, useSnow: true, useBlizzard: true, useStorm: true, stormStrength: 1})"});
    StepSeconds(5);
    engine::Drawing::Gather();
    // Makes sure that there is plenty to draw, as an almost empty scene would meet the limit below
    // without proving anything.
    EXPECT_GT(engine::Drawing::LastCounts().triangles, 3000);
    EXPECT_LE(engine::Drawing::LastCounts().drawCalls, 20);
}

TEST_F(SkyTest, RainChangesHidesAndComesBackAsItWas) {
    OpenWith("useRain: true, rainStrength: 0.5");
    engine::ParticleSystem& rain = Falling();
    // The level opens at strength 0.5, so the full rate is twice the present one. With an opening
    // rate of 100, full is 200 and the checks below expect 50.
    const float full = 2 * rain.emission.rate.max;
    const Color color = rain.startColor.max;
    Weather().ModifyWeather(WeatherType::RAIN, 0.125f, 1, false, true);
    StepSeconds(1.2f);
    EXPECT_FLOAT_EQ(rain.emission.rate.max, full / 4);

    // Hiding is tried as a fade and at once; with 0 no time is stepped, so the drops must be gone
    // when the call returns.
    for (const float toggleTime : {1.0f, 0.0f}) {
        Weather().ToggleWeather(false, toggleTime, true);
        StepSeconds(toggleTime * 1.1f);
        EXPECT_TRUE(rain.Particles().empty());
        Weather().ToggleWeather(true, 1, true);
        // The fade is read from the colour over life. The start colour and the rate must keep
        // their values, including the earlier modification, or the rain would come back changed.
        const auto opacity = [&] { return rain.colorOverLife.Evaluate(0.5f, 0).a; };
        StepSeconds(0.5f);
        EXPECT_NEAR(opacity(), 0.5f, 0.03f);
        StepSeconds(0.7f);
        EXPECT_FALSE(rain.Particles().empty());
        EXPECT_EQ(opacity(), 1);
        EXPECT_EQ(rain.startColor.max, color);
        EXPECT_FLOAT_EQ(rain.emission.rate.max, full / 4);
    }
    // Time is stopped twice and released once, and that single release must restore the normal
    // speed.
    for (const bool stop : {true, true, false}) Weather().SetTime(stop);
    EXPECT_EQ(rain.simulationSpeed, 1);
    RunEvent("EventData_WeatherModification: {turnOff: true}");
    StepSeconds(1.2f);
    // Weather turned off by an event must stay off even when something asks for it to be shown
    // again.
    Weather().ToggleWeather(true, 1, true);         // as a skill does once it is over
    StepSeconds(1.2f);
    EXPECT_TRUE(rain.Particles().empty());

    OpenWith("useRain: true", 4);
    EXPECT_LT(Falling().startColor.max.a, color.a / 2) << "thinner for several players";
}

TEST_F(SkyTest, SnowHasFadedBeforeItGoesEvenInSlowMotion) {
    OpenWith("useSnow: true");
    VaskTime::gameplayAndFX.ChangeTimeScale(0.25f, -1, -1);
    Weather().ToggleWeather(false, 1, true);
    // At a quarter of the speed only about 0.24 s of gameplay pass here. A fade on that clock
    // would still leave about 0.76, while one in real time leaves 0.05, just under the limit.
    StepSeconds(0.95f);
    engine::ParticleSystem& snow = Falling();
    // Without flakes the loop below would check nothing.
    EXPECT_FALSE(snow.Particles().empty());
    for (const auto& flake : snow.Particles())
        EXPECT_LT(flake.startColor.a * snow.colorOverLife.Evaluate(flake.age / flake.lifetime, flake.random).a, 0.06f);
}

TEST_F(SkyTest, ThunderRestsForAnIntroductionAndEndsOnlyForThisFlight) {
    // Equal bounds leave nothing to chance, so the flashes can be counted exactly.
    OpenWith("useThunder: true, thunderRate: [2, 2], thunderAmount: [3, 3]");
    Game()->popupManager->introductionIsActive = true;
    Step();
    EXPECT_EQ(CountFlashes(5), 0);
    Game()->popupManager->introductionIsActive = false;
    EXPECT_EQ(CountFlashes(4.5f), 3);
    EXPECT_EQ(HeardWeather(), "WeatherThunderMedium");
    for (const bool show : {false, true}) {
        Weather().ToggleWeather(show, 1, true);
        StepSeconds(1.1f);
    }
    EXPECT_GT(CountFlashes(1.5f), 0) << "its pause goes on where it was";
    RunEvent("EventData_WeatherModification: {weatherType: THUNDER, turnOffType: true}");
    EXPECT_EQ(CountFlashes(5), 0);
    // The event may only affect the running battle. The level data must keep its setting for the
    // next flight.
    EXPECT_TRUE(Game()->currentLevelData->weatherData.useThunder);
}

TEST_F(SkyTest, ThunderFlashesNoMoreThanTwiceInASecond) {
    OpenWith("useThunder: true, thunderRate: [1, 1], thunderAmount: [4, 4]");
    // Four flashes are asked for at a time, yet no window of one second may show more than two.
    // One that spans two windows counts in both, which makes the check stricter.
    for (int second = 0; second < 30; ++second) ASSERT_LE(CountFlashes(1), 2);

    ScreenEffects::Instance()->backgroundFx->ColorizeFxOverlay(FxColorOverlayID::ADDITIONAL_FX, Color(1), 5, 0.1f, {1, 3}, {1, 2});
    Step();
    // The overlay runs for 5 s, so thunder has to hold back for these 4.5 s. The next 3 s reach
    // past its end, and there it must return.
    EXPECT_EQ(CountFlashes(4.5f), 0) << "a skill's flashes come on top";
    EXPECT_GT(CountFlashes(3), 0);
}

TEST_F(SkyTest, FogTakesAColourAndKeepsPaceWithTheGround) {
    OpenWith("useFog: true, fogDensity: 2");
    engine::ParticleSystem& fog = Falling();
    // Kept as fog speed per unit of scroll speed: -3 at a scroll of 2 is -1.5, which would become
    // -15 at the 10 set below.
    const float rate = fog.emission.rate.max, speed = fog.velocityY.max / CameraSystem::Instance()->GetLevelScrollSpeed();
    Weather().ModifyWeather(WeatherType::FOG, 0.4f, Color{0, 1, 0, 1}, 1, false);
    Weather().UpdateFogSpeed(10, 1);
    StepSeconds(1.2f);
    // Density goes from 2 to 0.4, a fifth. The opacity also ends at 0.4, although the colour
    // passed in has an alpha of 1.
    EXPECT_FLOAT_EQ(fog.emission.rate.max, rate / 5);
    EXPECT_EQ(fog.startColor.min.r, 0);
    EXPECT_FLOAT_EQ(fog.startColor.max.a, 0.4f);
    EXPECT_FLOAT_EQ(fog.velocityY.max, speed * 10);
}

} // namespace
