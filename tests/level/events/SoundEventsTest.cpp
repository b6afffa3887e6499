/*
 * Checks the events that steer music, sound effects and volume by looking at what is really
 * playing. Music is looked up in the players of SnippetsHandler by the start of the clip's name,
 * effects by the name of their sound group. The cases run events or a timeline and then step the
 * battle until a sound begins or ends.
 */
#include "audio/SnippetsHandler.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GlobalController.h"
#include "support/game/BattleTest.h"

using namespace Vask;

namespace {

class SoundEventsTest : public BattleTest {
protected:
    static bool IsPlayed(std::string_view piece) {
        Ref music = SnippetsHandler::Instance();
        // The piece may sit in any of the three players, so a false result means it has stopped
        // everywhere, also after a change from one to another.
        return std::ranges::any_of(std::array{music->snippetPlayerA, music->snippetPlayerB, music->interruptPlayer}, [&](const auto& player) {
            return player->IsPlaying() && player->clip->Name().starts_with(piece);
        });
    }
    // Sounds without a group are passed over, as their Group() is null.
    static bool IsHeard(std::string_view group) {
        return std::ranges::any_of(engine::Sound::Playing(), [&](const auto& sound) { return sound.Group() && sound.Group()->Name() == group; });
    }
};

TEST_F(SoundEventsTest, ALevelsMusicGoesFromItsIntroToItsOutro) {
    Open({.level = "LEVEL_ALLIES_01_01"});
    StepUntil([] { return IsPlayed("sky_chase_gameplay"); }, 5);
    RunEvent("EventData_Snippets: {command: SWITCH_TRANSITION, snippetType: CS_QUIET}");
    StepUntil([] { return IsPlayed("sky_chase_quiet"); }, 6);
    RunEvent("EventData_Snippets: {command: OUTRO}");
    StepSeconds(2);
    EXPECT_TRUE(IsPlayed("sky_chase_outro"));
    EXPECT_FALSE(IsPlayed("sky_chase_quiet"));
}

TEST_F(SoundEventsTest, ASoundComesLateAndTakesItsBackgroundWithIt) {
    Open();
    RunEvent("EventData_PlaySoundFX: {soundLabel: Shield, soundOffset: 1, useBgSfx: true, bgSfxLabel: BossIdle}");
    // The wait returns the seconds it took, which must match the soundOffset of 1.
    EXPECT_NEAR(StepUntil([] { return IsHeard("Shield"); }), 1, 0.1f);
    EXPECT_TRUE(IsHeard("BossIdle"));
    StepUntil([] { return !IsHeard("Shield"); });
    StepUntil([] { return !IsHeard("BossIdle"); }, 1.5f);
}

TEST_F(SoundEventsTest, NoneHoldsTheTimelineWhateverItNames) {
    // The expected error is announced before Open because the timeline given there names option 3
    // of a list with one entry.
    ExpectError("not in its list");
    Open({.timeline = R"(
- EventData_Vibration: {curve: none}
- EventData_ChangePlaylist: {playlists: [Nowhere], selectedPlaylistOption: 3}
- EventData_ChangePlaylist: {playlists: [Nowhere]}
- EventData_PlaySoundFX: {soundLabel: Shield, soundSource: BOSS, soundOffset: 0.5}
- EventData_PlaySoundFX: {soundLabel: Shield, soundSource: CUTSCENE_OBJ}
- EventData_VolumeAdjust: {adjustSfxVolume: true, sfxVolume: 0.5}
)"});
    FinishTimeline(5);
    // Starting at 0 makes a failed Get visible, since -30 is expected for the volume of 0.5.
    float decibels = 0;
    GlobalController::Instance()->realAudioMixer->Get("EventSfxVolume_0", decibels);
    EXPECT_EQ(decibels, -30);
}

} // namespace
