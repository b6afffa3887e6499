/*
 * Plays one mission through its tries and checks that no try leaves a trace in the next. Prove
 * opens the level and takes a survey of its state as texts. Then each try plays up to halfway,
 * goes on to an end or is left there, begins the level again and compares a new survey with the
 * first. The mission, the stamp, the time scales and the achievement are reached through the
 * game's shared instances, which is where leftovers would show. The tries build on each other, so
 * their order matters.
 */
#include "missions/MissionProof.h"

#include "core/time/VaskTime.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "hud/labels/BitmapFontLabel.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionResultsEffect.h"
#include "save/statistics/Achievement.h"
#include "save/statistics/AchievementManager.h"
#include "story/text/Language.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

static const MissionResultsEffect& StampOfLevel() { return *ScreenEffects::Instance()->missionResultsFx; }
// Read after a solved and after a failed try, to see that only the first has added to it.
static int SolvedMissions() { return AchievementManager::Instance()->GetAchievementByIdentifier("com.norvi.vask2.submissive")->Progress; }

std::string MissionProof::Label() { return Missions().missionIndicator->missionProgressText->label; }

void MissionProof::ShootDown(VaskModularUnit* victim) {
    DamageInfo hit;
    hit.SetInfo(PlayerPlane(), victim, "Test", false);
    // The hit names the player as its source, so the victim does not simply vanish without anybody
    // having shot it down.
    victim->healthHandler->KillIt(&hit, true);
}

MissionProof::Survey MissionProof::Look() const {
    using engine::ToText;
    // Counts only direct children that are active, so objects kept hidden for later use make no
    // difference.
    const auto shown = [](const SceneObject& parent) {
        int count = 0;
        for (const SceneObject& child : parent.Children()) count += child.IsActive();
        return count;
    };
    return {{"state", ToText(Outcome())},
            {"label", Label()},
            {"lines to speak", ToText(Mission::Current()->missionDialogues.size())},
            {"bars", ToText(engine::FindAllAnywhere<ProgressBarController>(engine::WithInactive).size())},
            {"things of the mission", ToText(shown(*BattleArea::Instance()->MissionRelated))},
            {"stamp", ToText(shown(*StampOfLevel().object))},
            {"speed of the battle", ToText(VaskTime::gameplayAndFX.GetTimeScale())},
            {"speed of the players", ToText(VaskTime::player.GetTimeScale())},
            {"enemies shoot", ToText(Game()->IsShootingForRestAllowed())},
            {"the squad shoots", ToText(Game()->IsShootingForWingmanAllowed())}};
}

void MissionProof::GetHalfway(const MissionRow& row) {
    PlayerPlane()->healthHandler->keepHealthAtOne = true;
    row.getHalfway();
    EXPECT_EQ(Outcome(), MissionState::Active);
    // A row's own check takes the place of the comparison of labels, which would fail for a kind
    // whose label keeps its text.
    EXPECT_TRUE(row.showsHalfway ? row.showsHalfway() : Label() != Missions().GetMissionLabel(true)) << "halfway does not show";
}

void MissionProof::ExpectEnd(MissionState wanted) {
    const MissionResultsEffect& stamp = StampOfLevel();
    StepUntil([&] { return stamp.labelObject->IsActive(); });
    // The text and the icon are read while the stamp is up, before the wait below lets it go.
    EXPECT_EQ(stamp.resultsLabel->text, Language::Get(wanted == MissionState::Succeeded ? "T_MISSION_SOLVED" : "T_MISSION_FAILED"));
    EXPECT_EQ(stamp.missionIconImages.front()->sprite, stamp.IconOf(Mission::Current()->missionType));
    // A stealth mission only becomes Failed when its last alarm is over, which may be after the stamp has gone.
    StepUntil([&] { return !stamp.labelObject->IsActive() && Outcome() == wanted; }, 5);
    EXPECT_EQ(VaskTime::gameplayAndFX.GetTimeScale(), 1);
    EXPECT_EQ(VaskTime::player.GetTimeScale(), 1);
    // An active bar counts as gone when it has shrunk to no width.
    for (const auto* bar : engine::FindAllAnywhere<ProgressBarController>(engine::ActiveOnly)) EXPECT_EQ(bar->object->LocalScale().x, 0) << "a bar stays";

    // For some kinds the row has already finished the level. Finishing it here once more must
    // neither change the outcome nor bring up a second stamp.
    FinishLevel();
    Step(2);
    EXPECT_EQ(Outcome(), wanted) << "the level's end has decided it anew";
    EXPECT_FALSE(stamp.headerObject->IsActive());
}

void MissionProof::BeginAgainAs(const Survey& first, const char* after) {
    BeginAgain();
    // Both surveys come from Look and have the same keys, so at() finds each name. A mismatch is
    // reported with its name and the try before it.
    for (const auto& [name, value] : Look()) EXPECT_EQ(value, first.at(name)) << name << ", after " << after;
}

void MissionProof::Prove(const MissionRow& row) {
    Open(row.plan);
    const Survey first = Look();
    // Without an active mission the tries below would prove nothing, so this stops the proof
    // instead of going on.
    ASSERT_EQ(Outcome(), MissionState::Active);

    GetHalfway(row);
    BeginAgainAs(first, "it was left halfway");

    GetHalfway(row);
    row.solve();
    ExpectEnd(MissionState::Succeeded);
    EXPECT_EQ(SolvedMissions(), 1);
    BeginAgainAs(first, "it was solved");

    if (row.fail) {
        GetHalfway(row);
        row.fail();
        ExpectEnd(MissionState::Failed);
        // Still 1 from the solved try: a failure must not add to it.
        EXPECT_EQ(SolvedMissions(), 1);
        BeginAgainAs(first, "it has failed");
    }

    // The last try skips ExpectEnd and leaves as soon as the stamp appears, when time may still be
    // slowed. The speeds in the survey then have to be back at their first values.
    GetHalfway(row);
    (row.fail ? row.fail : row.solve)();
    StepUntil([] { return StampOfLevel().labelObject->IsActive(); });
    BeginAgainAs(first, "it was left under its stamp");
}

} // namespace Vask
