/*
 * Flies the player aircraft of both sides and measures their firepower, then checks which aircraft
 * a trial level hands out. Fly prepares the profile before the battle opens, so the player starts
 * in the chosen aircraft. Damage then fires at a fresh target for a fixed time and clears it away,
 * which allows it to be called twice in one battle and the results compared.
 */
#include "core/types/GameConstants.h"
#include "database/units/AircraftData.h"
#include "engine/draw/SpriteRenderer.h"
#include "flow/game/GameController.h"
#include "save/profile/UserProfile.h"
#include "skills/pilot/SkillTrial.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/WeaponHandler.h"

using namespace Vask;

namespace {

class HangarTest : public BattleTest {
protected:
    void Fly(const std::string& name, CampaignFaction side, int quality) {
        Open({.side = side, .prepare = [&] {
            const std::string& id = Record<AircraftData>(name).DBItemID;
            Ref user = UserProfile::Instance();
            // The aircraft is unlocked at the wanted quality in the save data and then assigned to
            // the side's first player. The loop changes nothing if no saved entry has this id, so
            // the test checks the dbID of the plane before it measures.
            for (auto& aircraft : user->selectedProfile->aircraftSaveData)
                if (aircraft.aircraftIdentity == id) aircraft.unlocked = true, aircraft.highestAircraftQualityLevel = quality;
            user->GetWingmanSaveData(GameConstants::GetFirstPlayerWingmanName(side))->wingmanAircraftID = id;
        }});
    }
    /// Returns what a bomber straight ahead loses in four seconds.
    float Damage() {
        // Fifty times the health keeps the bomber alive through all four seconds. If it died
        // early, the loss would stop at its health, and plain and upgraded weapons would look
        // alike.
        Aircraft* target = SpawnTarget("Bomber", Vec2(PlayerPlane()->object->Position()) + Vec2(0, 3), "modifiers: {healthModifier: 50}");
        const float before = target->healthHandler->GetCurrentHealth();
        HoldFire();
        StepSeconds(4);
        HoldFire(false);
        const float lost = before - target->healthHandler->GetCurrentHealth();
        Kill(target);
        // The killed bomber gets 30 frames to clear, so that it does not stand in the line of fire
        // when the next target is measured.
        Step(30);
        return lost;
    }
};

} // namespace

TEST_F(HangarTest, EveryAircraftIsSeenAndGrowsStrongerWithItsPowerUps) {
    const std::pair<CampaignFaction, std::vector<std::string>> sides[] = {
        {CampaignFaction::ALLIES, {"Swift", "Anvil", "Gemini", "Lark", "Prism", "Stoker", "Seraph", "Asp", "Manta", "Kestrel"}},
        {CampaignFaction::AXIS, {"Courier", "Owl", "Lancet", "Janus", "Brute", "Comet", "Dusk", "Rook", "Vesper"}}};
    int quality = 0;
    for (const auto& [side, names] : sides)
        for (const std::string& name : names) {
            SCOPED_TRACE(name);
            // The quality runs through 0 to 3 over both lists without starting again: Swift gets
            // 0, Lark 3, Prism 0 and, as the eleventh, Courier 2. Moving a name therefore changes
            // the level at which the later ones are tested.
            Fly(name, side, quality++ % 4);
            ASSERT_EQ(PlayerPlane()->dbID, Record<AircraftData>(name).DBItemID);
            EXPECT_TRUE(PlayerPlane()->object->FindInChildren("Look", engine::WithInactive)->Get<engine::SpriteRenderer>()->sprite);
            const float plain = Damage();
            for (int step = 0; step < 3; ++step) {
                PlayerPlane()->weaponHandler->UpgradeWeapons();
                PlayerPlane()->weaponHandler->UpgradeTurrets();
            }
            const float upgraded = Damage();
            // The floor of 250 over four seconds is about 63 a second. An aircraft that doesn't
            // fire or misses fails here, before the ratio is looked at.
            EXPECT_GT(plain, 250);
            EXPECT_GT(upgraded, plain * 1.4f);
        }
}

TEST_F(HangarTest, ALevelThatIsTriedOutIsFlownWithWhatTheLastBossLeft) {
    const struct {
        CampaignFaction side;
        const char *level, *aircraft;
    } rows[] = {{CampaignFaction::ALLIES, "{chapterNumber: 1, levelNumber: 5}", "Swift"},
                {CampaignFaction::ALLIES, "{chapterNumber: 2, levelNumber: 1}", "Prism"},
                {CampaignFaction::AXIS, "{chapterNumber: 5, levelNumber: 3}", "Rook"},
                {CampaignFaction::AXIS, "{chapterNumber: 5, levelNumber: 4}", "Vesper"}};
    // The last two rows are neighbouring levels, 3 and 4 of chapter 5, that give different
    // aircraft, so a choice that is off by one level is noticed.
    for (const auto& row : rows) {
        Open({.side = row.side, .record = row.level, .prepare = [] { SkillTrial::current->Read("level"); }});
        EXPECT_EQ(PlayerPlane()->dbID, Record<AircraftData>(row.aircraft).DBItemID) << row.level;
    }
}
