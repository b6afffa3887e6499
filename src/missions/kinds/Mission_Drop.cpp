/*
 * Runs a mission in which cargo is to be dropped at marked spots of the map. MapSetup makes a
 * cargo object, a progress bar and a DropSpotMapObject for each usable spot, and prepares the
 * projectiles of guns that come with the cargo. Successful drops arrive as events and are counted
 * until Succeed is called.
 */
#include "missions/kinds/Mission_Drop.h"

#include "content/ResourceUtil.h"
#include "core/Rotator.h"
#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "missions/MissionManager.h"
#include "missions/mapobjects/DropMissionObject.h"
#include "missions/mapobjects/DropSpotMapObject.h"
#include "missions/mapobjects/FocusObjectGameplayRepresentation.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/background/SpecialInterestObject.h"
#include "world/camera/BattleArea.h"

namespace Vask {

FIELDS(Mission_Drop, MapMission)

void Mission_Drop::Initialize(const MissionData& missionData) {
    MapMission::Initialize(missionData);
    const auto& record = dynamic_cast<const MissionData_Drop&>(missionData);
    dropName = record.dropName;
    missionModeFlag = dropName.find("FriendlyFlak") != std::string::npos;
    dropsRequired = ByDifficulty(record.dropsRequiredEasy, record.dropsRequired, record.dropsRequiredHard);
    missionManager->SetMissionProgress(0, dropsRequired);
    missionManager->SetupCollectFxPool(missionType);
    SetMissionState(State::Active);
}

void Mission_Drop::RegisterCallbacks(bool listens) {
    if (!missionManager) return;
    Listen(listens, missionManager->onSuccessfullDrop, &Mission_Drop::OnSuccessfullDrop);
    Listen(listens, missionManager->onLevelFinish, &Mission_Drop::OnLevelFinish);
}

void Mission_Drop::MapSetup() {
    const std::string path = "Prefabs/Missions/" + (dropName.empty() ? "MissionDrop_AllyFriendlyFlak" : dropName);
    const SceneObject* drop = ResourceUtil::LoadResourcePrefab(path);
    // Ends the set-up before any spot is prepared, so the map then has no drop spots.
    if (!drop) return engine::LogError("There is no \"", path, "\" to drop");
    std::vector<Ref<WeaponData>> guns;
    for (const SpecialInterestObject* spot : MissionObjects()) {
        const std::optional<Place> place = Prepare(*spot->object, engine::ActiveOnly, 0, 1);
        if (!place) continue;
        SceneObject* cargo = engine::Instantiate(drop, BattleArea::Instance()->MissionRelated.Get());
        ProgressBarController* bar = MakeProgressBar(missionManager->missionIconCrate, missionManager->progressBarBlue);
        place->logicObject->Add<DropSpotMapObject>()->Initialize(spot->object, bar, place->arrows, cargo->Get<DropMissionObject>());
        // The gun may sit on an inactive child, and cargo without a gun is accepted. The weapon is
        // read after Mount, which initializes the gun first.
        auto* gun = cargo->GetInChildren<Shooter>(engine::WithInactive);
        if (gun) Mount(*gun, *spot);
        if (gun && gun->weapon) guns.push_back(gun->weapon->weaponData);
    }
    // Called once after the loop, with the weapon data of all mounted guns together.
    ProjectilePool::Instance()->InitializeGroundWeapons(guns);
}

// Attaches the gun not to its spot on the map, but to the object that represents this spot in the battle, so that it can shoot
// at aircraft.
void Mission_Drop::Mount(Shooter& gun, const SpecialInterestObject& spot) {
    gun.Initialize();
    gun.ToggleShooting(false);         // until it has landed
    // From here on the gun is no longer a child of the cargo and doesn't move with it.
    VaskUtil::SetParentReset(gun.object, spot.gameplayRepresentation->object);
    // GetOrAdd reuses a Rotator that the weapon already has, so there won't be two turning it.
    if (gun.weapon) gun.weapon->object->GetOrAdd<Rotator>()->rotationSpeed = SHOOTER_ROTATION_SPEED;
}

void Mission_Drop::OnSuccessfullDrop() {
    // Counts before it reports: with 3 required, the third drop shows 3 of 3 and then calls
    // Succeed.
    missionManager->SetMissionProgress(++dropsDone, dropsRequired);
    if (dropsDone >= dropsRequired) Succeed();
}

} // namespace Vask
