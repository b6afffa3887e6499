/*
 * Runs a mission that depends on the survival of one friendly aircraft. Initialize builds the
 * aircraft, its motion, its bar and the target for enemies, but the aircraft enters the battle at
 * the first MakeAChange. From then on, MakeAChange steers it by altering the shared motion object,
 * and damage events update the bar and the mission's progress. Its death calls Fail, the end of
 * the level calls Succeed, and both clear away the bar and the sound. Methods that may run without
 * the aircraft first take a local reference from the static handle and check it.
 */
#include "missions/kinds/Mission_Defense.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/constants/Missions.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/player/HUD_PlayerUI_Element.h"
#include "hud/widgets/AnchorUIToGameObject.h"
#include "hud/widgets/ProgressBarController.h"
#include "missions/MissionManager.h"
#include "motion/MotionHandler.h"
#include "motion/motions/AreaMotion.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/AircraftPool.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"

namespace Vask {

FIELDS(Mission_Defense, Mission)

// ---- set-up

void Mission_Defense::Initialize(const MissionData& missionData) {
    Mission::Initialize(missionData);
    // The caller must pass a MissionData_Defense, because static_cast doesn't check the type.
    const auto& record = static_cast<const MissionData_Defense&>(missionData);
    fosterlingWounded = record.wounded;
    playIdleSound = record.playIdleSound;
    spawnPosition = record.spawnPosition;
    missionManager->SetMissionProgress(1.0f);
    progressBar = engine::Instantiate(ResourceUtil::LoadResourcePrefab("Prefabs/Missions/ProgressBar"))->Get<ProgressBarController>();
    progressBar->Initialize(missionManager->missionIconDefend, GameConstants::Missions::ICON_OFFSET, missionManager->progressBarBlue);
    // Needs at least one player element in the HUD, since front() on an empty list is undefined.
    progressBar->object->SetParent(GameController::Instance()->hudManager->hudPlayerElements.front()->object, engine::KeepLocal);
    progressBar->object->SetAsFirstSibling();       // drawn behind the player's display
    SetMissionState(State::Active);
    SetupFosterling(record);
    CameraSystem::Instance()->onLayerChange.Add(this, &Mission_Defense::OnLayerChange);
}

void Mission_Defense::RegisterCallbacks(bool listens) {
    if (missionManager) Listen(listens, missionManager->onLevelFinish, &Mission_Defense::OnLevelFinish);
}

// Prepares the fosterling without starting its life. If the pool makes no aircraft, fosterling,
// fosterlingMotion and fosterlingTarget stay null, and MakeAChange returns before it uses the
// motion.
void Mission_Defense::SetupFosterling(const MissionData_Defense& record) {
    constexpr float up = 90;
    Ref pool = AircraftPool::Instance();
    const std::vector<Aircraft*> made = pool->GenerateAircraftForPrivateUse(record.fosterlingID, 1, BattleArea::Instance()->MissionRelated.Get());
    if (made.empty()) return;
    Aircraft* aircraft = made.front();
    const AircraftData& data = *pool->TranslateAircraftID(record.fosterlingID);
    fosterling = aircraft;
    aircraft->object->name = "Fosterling";
    aircraft->Initialize({.faction = FACTION::PLAYER, .aircraftData = data, .altitude = record.fosterlingAltitude, .dropScore = 1});
    ProjectilePool::Instance()->GenerateProjectilesForSpecificAircraft(data, 1);

    // A wounded fosterling gets double the hit points, because SpawnFosterling takes half of them
    // away again. A record of 100 gives 200 here and 100 in play, so the record states what is
    // really left to lose.
    const float hp = ByDifficulty(record.fosterlingHPEasy, record.fosterlingHP, record.fosterlingHPHard) * (fosterlingWounded ? 2.0f : 1.0f);
    aircraft->healthHandler->SetSpawnHP(hp, hp);
    aircraft->healthHandler->OnDealDamage.Add(this, &Mission_Defense::OnFosterlingDamaged);
    aircraft->healthHandler->OnDeath.Add(this, &Mission_Defense::OnFosterlingKilled);
    GameController::Instance()->onLevelEnd.Add(this, &Mission_Defense::DespawnFosterling);

    aircraft->shootingHandler->ImmediateBehaviourChange(std::make_shared<EnemyPresentShootingBehaviour>(aircraft));
    // This area is provisional, as MakeAChange sets the real one right after the spawn. The motion
    // is kept in a member so that later calls can change it while it runs.
    fosterlingMotion = std::make_shared<AreaMotion>(aircraft, Vec2(-1), Vec2(1), FACING::ANGLE, up);
    aircraft->motionHandler->ImmediateBehaviourChange(fosterlingMotion);
    aircraft->colliderHandler->limitedToBattleArea = false;
    aircraft->object->SetLayerOfAll(aircraft->object->Parent()->Layer());
    aircraft->SetGotActivated(false);

    Ref wingmen = WingmanManager::Instance();
    const std::vector<Wingman*> squad = wingmen->GetGoodGuys(false, false);
    // The fosterling is the sole candidate in the first list, and the squad forms the second. The
    // manager receives a raw pointer, so fosterlingTarget must stay alive while the manager
    // updates it.
    fosterlingTarget = std::make_shared<FormationTarget>(FormationTarget::Candidates{aircraft}, FormationTarget::Candidates(squad.begin(), squad.end()), false);
    wingmen->AddFormationTargetToBeUpdated(fosterlingTarget.get());
}

// ---- the fosterling comes, moves and leaves

void Mission_Defense::MakeAChange(Vec2 bottomLeft, Vec2 topRight, bool enableShooting, bool followPlayerX) {
    const Ref<Aircraft> aircraft = fosterling;
    if (!aircraft) return;
    // The flag isn't cleared again, so later calls just change the area, the following and the
    // shooting.
    if (!fosterlingSpawned) SpawnFosterling();
    fosterlingMotion->ChangeArea(bottomLeft, topRight);
    fosterlingMotion->SetLeaderFollow(followPlayerX);
    aircraft->shootingHandler->ToggleShooting(enableShooting, false);
}

void Mission_Defense::SpawnFosterling() {
    const Ref<Aircraft> aircraft = fosterling;
    Ref wingmen = WingmanManager::Instance();
    const engine::Bounds& area = BattleArea::Instance()->battleAreaBounds;
    // spawnPosition is a fraction of the area's size, measured from its middle. With the middle at
    // {0, 0} and a size of {10, 20}, {0.5, -0.6} gives {5, -12}, which is 2 below the lower edge.
    aircraft->object->SetLocalPosition(Vec3(Vec2(area.center) + spawnPosition * Vec2(area.Size()), 0));
    aircraft->BeginLife({.way = fosterlingMotion});
    if (wingmen->leader) LayerManager::SortRelative(aircraft.Get(), wingmen->leader.Get(), RelativeHeight::UNDER, RelativeHeight::STAY, false);
    fosterlingSpawned = true;
    // Comes after BeginLife, since the wound is half of the health that the fosterling has once it
    // lives: 200 becomes 100.
    if (fosterlingWounded) aircraft->healthHandler->DealDamage(aircraft->GetCurrentHealth() / 2, nullptr, false);
    // Always hearable, because the fosterling is still out of sight.
    if (playIdleSound) fosterlingSfx = Sounds::Play(SoundFxLabel::RescuePlane, {.source = aircraft->object, .alwaysHearable = true});
    if (progressBar) {
        progressBar->SetProgress(1);
        // The bar has existed since Initialize, but had no aircraft to follow until now.
        progressBar->anchorComponent->anchor = aircraft->object;
        progressBar->anchorComponent->offset = {0, 0.4f, 0};
        progressBar->Show(true, false);
    }
    // Harlan rams whatever he meets in his rage, but must not hurt the fosterling.
    if (Wingman* harlan = wingmen->GetWingman(WINGMAN_NAME::HARLAN_ASHVALE, false))
        harlan->collisionAbortRules.emplace_back(this, &Mission_Defense::SavedFromCollision);
}

// Compares addresses with the fosterling's own colliders. Without a fosterling the answer is
// false, so the rule stops no collision.
bool Mission_Defense::SavedFromCollision(const Collider&, const Collider& other) const {
    const Ref<Aircraft> aircraft = fosterling;
    return aircraft && std::ranges::any_of(aircraft->colliderHandler->Colliders, [&](const auto& own) { return own.get() == &other; });
}

// Takes the fosterling along when the camera changes layer. The duration is ignored here.
void Mission_Defense::OnLayerChange(ALTITUDE* targetAltitude, float) {
    const Ref<Aircraft> aircraft = fosterling;
    if (!aircraft || aircraft->alreadyDeadOrGone) return;
    GameController::Instance()->Start(WingmanManager::LayerChangeRoutine(targetAltitude, aircraft));
    LayerManager::Move(aircraft.Get(), targetAltitude, true);
}

void Mission_Defense::DespawnFosterling() {
    const Ref<Aircraft> aircraft = fosterling;
    if (!aircraft || aircraft->alreadyDeadOrGone) return;
    aircraft->BackToPool(false);
    // Clears the static handle, so that later calls such as MakeAChange find no fosterling and
    // return.
    fosterling = nullptr;
}

// ---- the fosterling's health

// Shows the fosterling's health twice: on the bar beside the fosterling, and as the mission's progress. The bar is full only
// while the fosterling is unhurt, and then falls from 85 to 10 %. The progress is at least 1 % while the fosterling lives.
void Mission_Defense::OnFosterlingDamaged(float, HealthHandler* fosterlingHealth) {
    if (!progressBar) return;
    // A wounded fosterling is measured against half of its maximum: 60 of 200 gives 60 / 100 =
    // 0.6, shown as 0.55 on the bar and 0.6 as progress. The clamp covers health above that half,
    // such as 200 / 100 before the wound.
    const float part = engine::Clamp01(fosterlingHealth->hp / (fosterlingHealth->currentMaxHp * (fosterlingWounded ? 0.5f : 1)));
    progressBar->SetProgress(part < 1 ? part * 0.75f + 0.1f : 1);
    missionManager->SetMissionProgress(fosterlingHealth->hp > 0 ? std::max(part, 0.01f) : part);
}

void Mission_Defense::OnFosterlingKilled(int) {
    Fail();
    EndBarAndSound();
}

void Mission_Defense::OnLevelFinish() {
    Succeed();
    EndBarAndSound();
}

void Mission_Defense::EndBarAndSound() {
    fosterlingSfx.End(nullptr);
    // The member is emptied before the bar is destroyed. A second call, at the level's end after a
    // death, then finds no bar to destroy, and OnFosterlingDamaged returns early.
    if (const Ref<ProgressBarController> bar = std::exchange(progressBar, nullptr)) bar->DestroyMe();
}

} // namespace Vask
