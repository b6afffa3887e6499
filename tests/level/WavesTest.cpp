#include "database/events/EventData_Missions.h"
#include "database/levels/LevelData.h"
#include "engine/draw/Screen.h"
#include "flow/game/GameController.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/FormationPreloader.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

#include <set>

using namespace Vask;

namespace {

class WavesTest : public BattleTest {
protected:
    static std::vector<Aircraft*> Launch(const SpawnUnitData& wave) {
        for (std::size_t i = 0; i < wave.aircraftDataIDs.size(); ++i)
            ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(*AircraftPool::Instance()->TranslateAircraftID(wave.aircraftDataIDs[i]), wave.GetAircraftCount(int(i)));
        FormationManager* formation = FormationPreloader::Instance()->GenerateFormation(wave.CloneMe());
        FormationPreloader::Instance()->ActivateFormation(formation, true);
        for (Aircraft* aircraft : formation->GetAircrafts()) aircraft->shootingHandler->forceBlockShooting = true;
        return formation->GetAircrafts();
    }
    static bool IsInPicture(const Aircraft* aircraft) {
        const Ref area = BattleArea::Instance();
        const Vec2 place = Vec2(aircraft->object->Position() - area->object->Position()) / area->GetCorrespondingBattleAreaSize(aircraft->altitude);
        return std::max(std::abs(place.x), std::abs(place.y)) < 0.5f;
    }
    bool AreAllSeen(const SpawnUnitData& wave) {
        constexpr int patience = 20 * 60;
        std::vector<Aircraft*> unseen = Launch(wave);
        for (int frame = 0; !unseen.empty() && frame < patience; ++frame, Step()) std::erase_if(unseen, IsInPicture);
        KillEnemies();
        StepSeconds(1);
        return unseen.empty();
    }
    static std::string LooksOf(const SpawnUnitData& wave) {
        std::string looks = engine::ToText(wave.flightVariantID, int(wave.altitudeEnum), ' ', wave.spawnOffsetHorizontal, ' ', wave.spawnOffsetVertical, ' ');
        for (const auto& kind : wave.aircraftDataIDs) looks += kind;
        for (const bool isTaken : wave.formationCanvas) looks += isTaken ? '0' : ' ';
        return looks;
    }
};

// Nobody can shoot down an enemy that stays outside the picture, so players would lose what its death adds towards the next
// power-up.
TEST_F(WavesTest, WhoeverComesIsSeen) {
    Open();
    PlayerPlane()->healthHandler->godMode = true;
    std::set<std::string> flown;
    for (const LevelData* level : Database::FindItems<LevelData>())
        for (std::size_t block = 0; block < level->blocks.size() && !level->testLevel; ++block)
            for (const LevelBlockElement& element : level->blocks[block].elements) {
                const SpawnUnitData* wave = element.spawnUnit.get();
                if (!wave || wave->flightType != FlightType::SPLINE || wave->GetAircraftCount(-1) < 2 || !flown.insert(LooksOf(*wave)).second) continue;
                EXPECT_TRUE(AreAllSeen(*wave)) << level->DBItemName << ", block " << block + 1 << ", " << wave->flightVariantID;
            }
}

TEST_F(WavesTest, NobodyAppearsInsideAWidePicture) {
    Open({.timeline = "- {wave: Midge, way: Loop, shape: '000/000', altitudeEnum: HIGH, flightTypeDBItemID: EnemyPaths}",
          .prepare = [] { engine::Screen::width = engine::Screen::height * 20 / 9; }});
    const auto& enemies = Game()->activeBattleParticipants->activeEnemyAircraft;
    StepUntil([&] { return !enemies.empty(); });
    for (const Ref<Aircraft>& midge : enemies) EXPECT_FALSE(IsInPicture(midge.Get())) << midge->object->Position().x;
}

// An event of this level calls an old bomber to help the players. It fires only one rocket, straight ahead, so the airship has to
// be in its way.
TEST_F(WavesTest, TheOldBomberHitsTheAirship) {
    Open({.level = "LEVEL_AXIS_05_01", .changeLevel = [](LevelData& level) {
        const auto callsIt = [](const LevelBlockElement& element) {
            return element.event && std::dynamic_pointer_cast<EventData_CallForSupport>(element.event->eventData);
        };
        std::erase_if(level.blocks, [&](const LevelBlockData& block) {
            return &block != &level.blocks.front() && std::ranges::none_of(block.elements, callsIt);
        });
    }});
    PlayerPlane()->healthHandler->godMode = true;
    const auto isHurt = [](const Ref<WeakSpot>& gondola) { return gondola->healthHandler->hp < gondola->healthHandler->currentMaxHp; };
    StepUntil([&] { return std::ranges::any_of(Enemies(), [&](const Aircraft* enemy) { return std::ranges::any_of(enemy->weakSpots, isHurt); }); }, 40);
}

} // namespace
