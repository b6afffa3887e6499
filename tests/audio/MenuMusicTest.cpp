/*
 * Drives the main menu's sound handler after a battle scene has been opened and checks what can be
 * heard after chosen stretches of time. Sounds are found by the name of their group and songs
 * through the handler's playlist controller. Once the handler is destroyed, the playlist itself is
 * asked which song comes first.
 */
#include "audio/MainMenuSoundHandler.h"

#include "engine/sound/PlaylistController.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "support/game/BattleTest.h"

using namespace Vask;

namespace {

using MenuMusicTest = BattleTest;

// A sound may have no group, so the pointer is tested before its name is read.
int Heard(std::string_view group) {
    return int(std::ranges::count_if(engine::Sound::Playing(), [&](const auto& sound) { return sound.Group() && sound.Group()->Name() == group; }));
}

TEST_F(MenuMusicTest, EachSideHasItsFanfareAndItsMusic) {
    Open();
    Leave();
    Ref sounds = MainMenuSoundHandler::Instance();
    const auto song = [&] { return sounds->music->CurrentState() == engine::PlaylistController::State::Stopped ? "" : sounds->music->SongName(); };
    sounds->CampaignChanged(CampaignFaction::ALLIES);
    StepSeconds(0.5f);
    sounds->CampaignChanged(CampaignFaction::AXIS);
    // The second choice must cut off the allied fanfare, so after two seconds only the axis
    // fanfare sounds and the music is still stopped.
    StepSeconds(2);
    EXPECT_EQ(std::tuple(Heard("MenuSelectCampaign_ALLIES"), Heard("MenuSelectCampaign_AXIS"), song()), std::tuple(0, 1, ""));
    StepSeconds(60 * 3);
    EXPECT_EQ(song(), "night post");
    EXPECT_FLOAT_EQ(sounds->music->volume, 0.8f);

    sounds->StartLoadingLoop(false);
    EXPECT_EQ(song(), "iron");
    for (const char* next : {"after rain", "fog", "after rain"}) StepUntil([&] { return song() == next; }, 40);
    sounds->EndLoadingLoop(1, true);
    StepSeconds(3);
    EXPECT_EQ(song(), "night post");

    engine::DestroyNow(sounds->object);
    EXPECT_EQ(engine::Sound::FindPlaylist("MainMenu")->songs[0].name, "theme") << "the next menu begins with the allies";
}

TEST_F(MenuMusicTest, SoundsNeedNoMenu) {
    Open();
    for (int variation : {3, -1}) MainMenuSoundHandler::PlaySwoosh(variation);
    // The second call comes a frame after the first and must not add a second voice.
    for (int i = 0; i < 2; ++i, Step()) MainMenuSoundHandler::PlayVocalsExample();
    EXPECT_EQ(std::tuple(Heard("MenueSwoosh1"), Heard("MenueSwoosh2"), Heard("VocalsExample")), std::tuple(0, 1, 1));
}

} // namespace
