/*
 * Checks what becomes of a mission's reports: the label in the HUD, the spoken lines, the slowed
 * time under the stamp and the effects for collected things. The tests open a level with its
 * mission and call the MissionManager directly instead of playing. Where there are several forms
 * or kinds, a table holds the calls and the expected results, and one loop goes through it.
 */
#include "missions/MissionProof.h"

#include "audio/SoundFxHandler.h"
#include "audio/voices/Voices.h"
#include "core/time/VaskTime.h"
#include "engine/sound/Sound.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "story/dialogue/DialogueBox.h"
#include "units/aircraft/PlayerAircraft.h"
#include "world/effects/SpecialEffect.h"

using namespace Vask;

namespace {

TEST_F(MissionProof, EachFormOfReportHasItsLabel) {
    Open();
    MissionManager& missions = Missions();
    // A share is cut down, not rounded: 0.999 gives "99 %", so the label does not claim a full
    // result too early. The same 120 reads "-1m" with the flag and "-120m" without it, while its
    // value stays 120.
    const struct { std::function<void()> report; const char* label; int value; } reports[] = {
        {[&] { missions.SetMissionProgress(3, 5); }, "3/5", 3},
        {[&] { missions.SetMissionProgress(0.01f); }, "1 %", 1},
        {[&] { missions.SetMissionProgress(0.999f); }, "99 %", 99},
        {[&] { missions.SetMissionProgress(0, false, -1); }, "0m", 0},
        {[&] { missions.SetMissionProgress(120, true, -1); }, "-1m", 120},
        {[&] { missions.SetMissionProgress(120, false, -1); }, "-120m", 120},
        {[&] { missions.SetMissionProgress(std::string(">>"), 0); }, ">>", 0},
    };
    for (const auto& [report, label, value] : reports) {
        // Clears the last report, so that a label left from the row before cannot pass for the new
        // one.
        missions.missionProgressInfo = {};
        report();
        EXPECT_EQ(Label(), label);
        EXPECT_EQ(missions.GetMissionValue(), value) << label;
    }
    EXPECT_EQ(missions.GetMissionLabel(true), "100 %");
}

TEST_F(MissionProof, LinesAreSpokenOnceWhenTheirValueIsPassed) {
    const std::string lines = "{dialogueObjects: [{dialogueMakro: T_TARGET, progressTrigger: 1, dialogueDuration: 1}, "
                              "{dialogueMakro: T_MISSION_FAILED, progressTrigger: 0.5, characterIdentity: RADIO}]}";
    // The lines wait for 1 and 0.5. Survival counts down: 0.6 has passed 1, and 0.5 reaches the
    // second line. War counts up: 0.6 passes 0.5, and 2 passes 1. AceFight speaks neither.
    // Repeating 0.6 shows that a value which stays the same speaks nothing more.
    const struct { const char* kind; std::vector<float> values; std::vector<std::size_t> left; } cases[] = {
        {"Survival", {0.6f, 0.6f, 0.5f}, {1, 1, 0}},
        {"War", {0.4f, 0.6f, 2}, {2, 1, 0}},
        {"AceFight", {0, 2}, {2, 2}},
    };
    for (const auto& [kind, values, left] : cases) {
        Open({.record = engine::ToText("missionDataContainer: {MissionData_", kind, ": ", lines, "}")});
        EXPECT_EQ(Mission::Current()->missionDialogues.size(), 2u) << kind << ": the first report is silent";
        for (std::size_t i = 0; i < values.size(); ++i) {
            Missions().SetMissionProgress(values[i]);
            EXPECT_EQ(Mission::Current()->missionDialogues.size(), left[i]) << kind << " at " << values[i];
        }
        Step(2);
        // The box may only be active if a line was taken from the list, which is not so for
        // AceFight.
        EXPECT_EQ(Game()->hudManager->dialogueBox->dialogueIsActive, left.back() < 2) << kind;
    }
}

TEST_F(MissionProof, WhoeverCallsForHelpSpeaksLikeTheRadio) {
    Open();
    MissionManager::Speak({.dialogueMakro = "T_MISSION_FAILED", .characterIdentity = CharacterIdentity::RADIO, .dialogueDuration = 2});
    // A voice is told from other sounds by having no group.
    const auto isSpeaking = [] { return std::ranges::count(engine::Sound::Playing(), nullptr, &engine::PlayedSound::Group) > 0; };
    StepUntil(isSpeaking);
    const auto radio = SoundFxHandler::Instance()->voices->Say("T_MISSION_FAILED", "RADIO");
    // StepUntil returns the time that has passed. It has to match the length of the radio's
    // recording, its frames divided by its rate, so another speaker's version would be noticed if
    // its length differs.
    EXPECT_NEAR(StepUntil([&] { return !isSpeaking(); }), float(radio->measures.frames) / float(radio->measures.rate), 0.05f);
}

TEST_F(MissionProof, TheStampSlowsTheBattleAndHoldsTheTimeline) {
    Open({.timeline = "[{EventData_CamShake: , delay: 0.5}, EventData_CamShake: ]"});
    FinishLevel();
    StepSeconds(1);
    EXPECT_EQ(VaskTime::gameplayAndFX.GetTimeScale(), 0.25f);
    // Even at a quarter of the speed the delay of 0.5 s would take 2 s, one of which is over. That
    // about 3.3 s are still needed shows that the timeline was held as well.
    EXPECT_NEAR(FinishTimeline(), 3.3f, 0.6f);
}

TEST_F(MissionProof, ThreeCollectEffectsPlayAtOnceAndComeBack) {
    Open();
    const auto playing = [] { return std::ranges::count(Missions().object->GetAll<SpecialEffect>(), true, &SpecialEffect::isTriggered); };
    Missions().SetupCollectFxPool(MissionType::Drop);
    for (int round = 0; round < 2; ++round) {
        // Four are asked for, but three play. The second round only reaches three again if the
        // effects of the first have become free.
        for (int i = 0; i < 4; ++i) Missions().PlayCollectFX(PlayerPlane()->object, PlayerPlane());
        EXPECT_EQ(playing(), 3);
        StepUntil([&] { return playing() == 0; }, 3);
    }
}

} // namespace
