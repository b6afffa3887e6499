/*
 * Plays sound effects through the handler and checks their whole life: start, loop, end, fading,
 * pausing and the return to the pool. The fixture describes each sound by the groups for its three
 * parts, and the tests move time on by frames and ask which groups can be heard. Handles given out
 * by the handler are part of what is tested, since they must turn false once their sound is over.
 * Other tests cover the mixer volumes, the list player for animation clips and the table of weapon
 * sounds.
 */
#include "audio/HeldSound.h"
#include "audio/SoundPlayEvent.h"
#include "audio/SoundScene.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/sound/AudioMixer.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

#include <algorithm>

using namespace Vask;

namespace {

class SoundFxHandlerTest : public SoundScene {
protected:
    // Adds a sound with a start, a loop and an end, one without a loop, one that only loops, a gunshot, and two menu sounds.
    void SetUp() override {
        // The step counts in the tests rest on these lengths. At 60 frames a second the start
        // lasts 30 frames, a loop round 12, the end 18 and the shot 180.
        AddGroup("FlameStart", 0.5f);
        AddGroup("FlameLoop", 0.2f, true);
        AddGroup("FlameEnd", 0.3f);
        AddGroup("Idle", 0.2f, true);
        AddGroup("Shot", 3);
        AddGroup("Press", 0.5f, false, "Interface");
        AddGroup("Counter", 0.2f, true, "Interface");
        AddRow(SoundFxLabel::FlameThrower, "FlameStart", "FlameLoop", "FlameEnd");
        AddRow(SoundFxLabel::AircraftCrashLightProp, "FlameStart", "", "FlameEnd");
        AddRow(SoundFxLabel::BossIdle, "", "Idle");
        AddRow(SoundFxLabel::BasicShot, "Shot");
        AddRow(SoundFxLabel::MenueConfirm, "Press");
        AddRow(SoundFxLabel::UiCounter, "Counter");
        Begin();
    }
    SceneObject* gun = Make("Gun");
};

TEST_F(SoundFxHandlerTest, ASoundStartsLoopsAndEnds) {
    const SoundInstanceRef flames = sounds->PlaySound(SoundFxLabel::FlameThrower, gun, true, true);
    ASSERT_TRUE(flames);
    EXPECT_TRUE(IsHeard("FlameStart"));
    // The start is over after 30 frames, so five frames later the loop must have taken its place.
    Step(35);
    EXPECT_TRUE(IsHeard("FlameLoop"));
    EXPECT_FALSE(IsHeard("FlameStart"));
    // These two seconds are ten rounds of the loop, so the sound lasts only because it repeats.
    Step(120);
    EXPECT_TRUE(flames->IsStillPlaying());

    flames->EndSound(gun, false, false);
    Step(10);
    EXPECT_TRUE(IsHeard("FlameEnd"));
    EXPECT_FALSE(IsHeard("FlameLoop"));
    // Together with the ten frames before, this goes past the 18 frames of the end. The instance
    // is then free and the handle turns false.
    Step(20);
    EXPECT_FALSE(flames);
    EXPECT_TRUE(engine::Sound::Playing().empty());
}

TEST_F(SoundFxHandlerTest, ALoopEndsWithAFadeOrWithItsSource) {
    const SoundInstanceRef idle = sounds->PlaySound(SoundFxLabel::BossIdle, gun, true, true);
    Step(60);
    // This sound has no end part, so ending it fades the loop out instead. It is still there after
    // 50 frames and gone after 65.
    idle->EndSound(gun, false, false);
    Step(50);
    EXPECT_TRUE(IsHeard("Idle")) << "it fades for a second";
    Step(15);
    EXPECT_FALSE(IsHeard("Idle"));

    sounds->PlaySound(SoundFxLabel::BossIdle, gun, true, true);
    Step(60);
    // Without its source the loop has to stop within ten frames, not after the second that a fade
    // takes. The gun must not be used after this line.
    engine::DestroyNow(gun);
    Step(10);
    EXPECT_FALSE(IsHeard("Idle"));
}

TEST_F(SoundFxHandlerTest, WhatLeavesTheBattleFades) {
    auto* camera = Make<CameraSystem>();
    auto* area = Make<BattleArea>();
    // Camera and battle area share the same bounds, so a gun at x = 30 is outside both.
    camera->gameCameraBounds = area->battleAreaBounds = {Vec3(0), Vec3(20, 10, 1)};
    global->InternalCurrentGameState = GameState::GAMEPLAY;
    const SoundInstanceRef shot = sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, false);
    // The two sounds differ only in the last argument. With true, a sound keeps its full volume
    // wherever its source goes.
    const SoundInstanceRef alarm = sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, true);
    Step(30);
    EXPECT_TRUE(shot->IsStillPlaying());
    gun->SetPosition({30, 0, 0});
    Step(30);
    EXPECT_LT(shot->currentSoundVariation.Volume(), 0.7f);
    EXPECT_EQ(alarm->currentSoundVariation.Volume(), 1);
    Step(60);
    // Two of the shot's three seconds have passed, so the one that is missing has faded and not
    // run out.
    EXPECT_EQ(engine::Sound::Playing().size(), 1);
}

TEST_F(SoundFxHandlerTest, AnEndIsHeardOutThoughItsSourceIsPutAway) {
    auto* camera = Make<CameraSystem>();
    auto* area = Make<BattleArea>();
    camera->gameCameraBounds = area->battleAreaBounds = {Vec3(0), Vec3(20, 10, 1)};
    global->InternalCurrentGameState = GameState::GAMEPLAY;
    // The last argument is false, so this sound would fade outside the battle if its end were not
    // spared.
    const SoundInstanceRef flames = sounds->PlaySound(SoundFxLabel::FlameThrower, gun, true, false);
    // This leads past the start of 30 frames, so the sound is ended out of its loop.
    Step(40);
    flames->EndSound(gun, false, false);
    HeldSound(flames).StopNow();            // as a projectile does when it goes back to its pool
    gun->SetPosition({30, 0, 0});
    // The end lasts 18 frames, so after 12 it must still be sounding, and at full volume.
    Step(12);
    EXPECT_TRUE(IsHeard("FlameEnd"));
    EXPECT_EQ(flames->currentSoundVariation.Volume(), 1);
}

TEST_F(SoundFxHandlerTest, WhoeverHoldsASoundThatPlaysItsEndHoldsNone) {
    HeldSound crash = sounds->PlaySound(SoundFxLabel::AircraftCrashLightProp, gun, true, true);
    EXPECT_TRUE(crash.IsPlaying());
    // With no loop, the sound goes from its start to its end by itself after 30 frames. From then
    // on the holder counts as empty, and StopNow must leave the end alone.
    Step(35);
    EXPECT_FALSE(crash);
    crash.StopNow();
    // This is frame 45, and the end runs from about frame 30 to 48.
    Step(10);
    EXPECT_TRUE(IsHeard("FlameEnd"));
}

TEST_F(SoundFxHandlerTest, ThePoolGrowsAndRecovers) {
    const auto playAll = [&](int count) {
        for (int i = 0; i < count; ++i) EXPECT_TRUE(sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, true));
    };
    constexpr int amount = SoundFxHandler::SOUND_INSTANCES_POOLING_AMOUNT;
    // One sound more than the pool holds is still played, but leaves an error in the log.
    playAll(amount + 1);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1);
    // A shot lasts 180 frames, so all instances are free again. The same number then fits without
    // a second error, because the pool has kept the one it added.
    Step(200);
    playAll(amount + 1);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1) << "all of them came back";

    sounds->StopAllSoundFx();
    Step();
    EXPECT_TRUE(engine::Sound::Playing().empty());
    sounds->ResetAllSoundInstances();
    playAll(amount);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 1);
}

TEST_F(SoundFxHandlerTest, AButtonThatLeadsAwayIsHeardOut) {
    // The shot is on the effects bus, the other two are on the interface bus. Of those only the
    // press runs out by itself, and it alone may outlast the stop and the reset.
    for (const SoundFxLabel label : {SoundFxLabel::BasicShot, SoundFxLabel::MenueConfirm, SoundFxLabel::UiCounter})
        sounds->PlaySound(label, gun, false, true);
    Step(2);
    sounds->StopAllSoundFx();
    sounds->ResetAllSoundInstances();
    // Twelve frames have passed since the start, far fewer than the 30 of the press, so its own
    // length cannot end it here.
    Step(10);
    EXPECT_FALSE(IsHeard("Shot"));
    EXPECT_FALSE(IsHeard("Counter"));
    EXPECT_TRUE(IsHeard("Press"));
}

TEST_F(SoundFxHandlerTest, WhoHoldsASoundThatHasEndedHoldsNoneOfTheNextOnes) {
    std::vector<SoundInstanceRef> held;
    for (int i = 0; i < SoundFxHandler::SOUND_INSTANCES_POOLING_AMOUNT; ++i) held.push_back(sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, true));
    Step(200);
    // The whole pool is used again, so every instance that an old handle knew now plays another
    // sound. The old handles must not take these for their own.
    for (std::size_t i = 0; i < held.size(); ++i) sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, true);
    EXPECT_EQ(std::ranges::count_if(held, [](const SoundInstanceRef& sound) { return bool(sound); }), 0);
    // This shows that the new sounds do play, so the handles are empty for the right reason.
    EXPECT_EQ(engine::Sound::Playing().size(), held.size());
}

TEST_F(SoundFxHandlerTest, SurvivesTheLossOfItsAnchors) {
    engine::DestroyNow(engine::FindObject("SoundAnchorParent"));
    // The handler has to find a source for the sound even though the parent of its anchors is
    // destroyed.
    const SoundInstanceRef shot = sounds->PlaySoundWithAnchor(SoundFxLabel::BasicShot, {3, 4, 0}, true);
    ASSERT_TRUE(shot && shot->source);
    EXPECT_EQ(shot->source->Position(), Vec3(3, 4, 0));
}

TEST_F(SoundFxHandlerTest, APauseSilencesAllButTheInterface) {
    const SoundInstanceRef shot = sounds->PlaySound(SoundFxLabel::BasicShot, gun, true, true);
    Step(30);
    VaskTime::SetPause(true);
    // One frame passes before the position is read, so that the pause has taken hold and the
    // comparison starts from a resting sound.
    Step();
    const float position = shot->currentSoundVariation.Position();
    Step(30);
    EXPECT_EQ(shot->currentSoundVariation.Position(), position);
    EXPECT_FALSE(engine::Sound::FindBus("Interface")->IsPaused());
    VaskTime::SetPause(false);
    Step(30);
    EXPECT_GT(shot->currentSoundVariation.Position(), position);
}

TEST_F(SoundFxHandlerTest, VolumesFadeThroughTheMixer) {
    engine::MixerGroup master, battle;
    engine::AudioMixer mixer;
    mixer.groups = {&master, &battle};
    // The sound effects volume has two exposed names. Both lead to one group here, so either of
    // them shows in the same value.
    mixer.exposed = {{"Master", &master}, {"EventSfxVolume_0", &battle}, {"EventSfxVolume_1", &battle}};
    global->realAudioMixer = &mixer;
    const auto volumeOf = [](const engine::MixerGroup& group) { return group.Value(engine::MixerKnob::Volume); };
    sounds->ChangeGeneralVolume(0.5f, 0);
    EXPECT_NEAR(volumeOf(battle), -30, 0.001f);
    // A negative duration changes nothing, and the volume stays where the call before has put it.
    sounds->ChangeGeneralVolume(0, -1);
    EXPECT_NEAR(volumeOf(battle), -30, 0.001f);
    // This call takes decibels, while the one below takes a volume from 0 to 1. The two fades run
    // side by side: after a second the master is halfway to -80, and the battle group has arrived
    // at 0.
    sounds->ChangeGeneralMASTERVolume(-80, 2);
    sounds->ChangeGeneralVolume(1, 1);
    Step(60);
    EXPECT_NEAR(volumeOf(master), -40, 2);
    EXPECT_NEAR(volumeOf(battle), 0, 1) << "never louder than it was";
    sounds->ChangeGeneralVolume(0, 10);
    Step(5);
    // Cancelling takes the running change straight to its goal of -80. The master's own fade is
    // not part of this: after 65 of 120 frames it stands near -43.
    sounds->CancelVolumeChange();
    EXPECT_NEAR(volumeOf(battle), -80, 0.001f);
    EXPECT_GT(volumeOf(master), -50);
}

TEST_F(SoundFxHandlerTest, ClipsPlayAListOfSounds) {
    auto* list = gun->Add<SoundPlayEvent>();
    // With an empty list both calls must do nothing.
    list->PlayNextSound();
    list->PlayRandomSound();
    EXPECT_TRUE(engine::Sound::Playing().empty());
    list->soundIDs = {SoundFxLabel::BasicShot, SoundFxLabel::BossIdle};
    list->PlayDefaultSound();
    EXPECT_TRUE(IsHeard("Shot"));
    // Three calls on a list of two lead past its end. Only two sounds play afterwards, so the list
    // does not begin again.
    for (int i = 0; i < 3; ++i) list->PlayNextSound();
    EXPECT_EQ(engine::Sound::Playing().size(), 2) << "after the last one it is silent";
    list->PlaySelectedSoundAndStore(SoundFxLabel::FlameThrower);
    // An instant stop must not play the end part either, which would make a third sound.
    list->StopStoredSoundInstant();
    EXPECT_EQ(engine::Sound::Playing().size(), 2);
}

TEST_F(SoundFxHandlerTest, EveryWeaponHasItsSound) {
    // The values come from the enum's own description, so a weapon sound added later fails here
    // until it has a label. Only None may go without one.
    for (const engine::EnumInfo::Value& kind : engine::InfoOf<WeaponSounds>().values) {
        const auto label = SoundFxHandler::GetSoundLabelForWeaponSounds(WeaponSounds(kind.number));
        EXPECT_EQ(label.has_value(), kind.name != "None") << kind.name;
    }
    EXPECT_EQ(SoundFxHandler::GetSoundLabelForWeaponSounds(WeaponSounds::MissileShort), SoundFxLabel::WeaponMissileShort);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
    // A number outside the enum gives no label and, unlike None, leaves an error.
    EXPECT_FALSE(SoundFxHandler::GetSoundLabelForWeaponSounds(WeaponSounds(57)));
    EXPECT_TRUE(log.Has(engine::LogLevel::Error, "Unknown WeaponSound 57"));
    EXPECT_FALSE(sounds->PlayEngineSound(gun, EngineSound::START, EngineType::GHOST, true));
}

} // namespace
