#include "bosses/hydra/Boss_Hydra.h"

#include "bosses/hydra/HydraHead.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/WeakSpot.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

// ---- fire and ice

Routine Boss_Hydra::Phase1() {
    P1PhaseSetup();
    co_await GlideTo(InBattleArea(p1StartPosition), p1MaxMovementSpeed * float(altitude->scaleFactor));
    co_await ExtendHeads();
    for (;; co_await NextFrame()) P1Action();
}

void Boss_Hydra::P1PhaseSetup() {
    int slot = 0;
    for (const Ref<HydraHead>& head : AllHeads())
        head->Setup(phases[0].WeaponsInSlot(++slot), p1HeadMovementSpeedBase, WingmanManager::Instance()->GetRandomPlayerTarget(nullptr),
                    hydraReviveStartingHpPercentage);
    CallHeads({headFire, headIce}, p1InitialHeadAttackDelay, p1HeadAttackDelayBase);
    enrage.Reset(p1EnrageStartTime, p1EnrageMaxTime);
}

void Boss_Hydra::P1Action() {
    enrage.UpdateEnragedFactor(DeltaTime());
    delayBetweenHeadAttacksCurrent = enrage.Between(p1HeadAttackDelayBase, p1HeadAttackDelayEnraged);
    for (const Ref<HydraHead>& head : currentFightingHeads) head->currentMaxMovementSpeed = enrage.Between(p1HeadMovementSpeedBase, p1HeadMovementSpeedEnraged);
    UpdateFightingHeadTargets(p1HeadTargetSwitchDuration);
    UpdateHydraHeadAttack();
    shootingPatternModule.Update();
}

// ---- all four, which grow again

Routine Boss_Hydra::Phase4() {
    P4PhaseSetup();
    const float speed = p4MaxMovementSpeed * float(altitude->scaleFactor);
    co_await Start(TiltToAltitude(CameraSystem::Instance()->currentAltitude));
    co_await GlideTo(InBattleArea(p4StartPosition), speed);
    headFire->Revive(false);
    headIce->Revive(false);
    co_await ExtendHeads();
    for (;; co_await NextFrame()) P4Action();
}

void Boss_Hydra::P4PhaseSetup() {
    PutOutWingFlames();         // the flames still burn if the aces fell before the hydra had sunk to the low altitude
    DisableHeadColliders();
    CallHeads(AllHeads(), p4InitialHeadAttackDelay, p4HeadAttackDelayBase);
    for (const Ref<HydraHead>& head : currentFightingHeads) {
        head->currentMaxMovementSpeed = p4HeadMovementSpeedBase;
        head->SetAutoRegeneration(0.75f * p4HeadReviveDelayBase, 1.25f * p4HeadReviveDelayBase);
    }
}

void Boss_Hydra::P4Action() {
    RegenerateHeads();
    UpdateFightingHeadTargets(p4HeadTargetSwitchDuration);
    UpdateHydraHeadAttack();
}

// ---- in all fights with heads

// Sets which heads fight, and in which order they attack. ExtendHeads then lets them come out.
void Boss_Hydra::CallHeads(std::vector<Ref<HydraHead>> heads, float initialDelay, float attackDelay) {
    constexpr float forGood = 666;
    currentFightingHeads = std::move(heads);
    headsAttackQueue.assign(currentFightingHeads.begin(), currentFightingHeads.end());
    delayBetweenHeadAttacksCurrent = attackDelay;
    delayBetweenHeadAttacksTimer = -initialDelay;
    targetSwitchTimer = 0;
    for (const Ref<HydraHead>& head : currentFightingHeads) {
        NPCAircraftInfoHUD& bar = *head->hydraHeadHealthBar;
        bar.object->SetActive(true);
        bar.SetupDisplay(*head->weakSpot, {0, 78}, 2, forGood, nullptr);
        bar.SetForcedInvisibility(true);
    }
}

// Grows the necks, and waits until the heads are ready, but not for a head that a skill destroys meanwhile.
Routine Boss_Hydra::ExtendHeads() {
    const auto isComing = [](const Ref<HydraHead>& head) { return head->IsAlive() && !head->IsReadyForAction; };
    for (const Ref<HydraHead>& head : currentFightingHeads)
        if (head->IsAlive()) head->Extend();
    while (std::ranges::any_of(currentFightingHeads, isComing)) co_await NextFrame();
}

void Boss_Hydra::DisableHeadColliders() {
    for (const Ref<HydraHead>& head : AllHeads()) head->weakSpot->colliderHandler->DisableAllColliders(false);
}

void Boss_Hydra::RegenerateHeads() {
    for (const Ref<HydraHead>& head : currentFightingHeads) head->ReviveCheck();
}

void Boss_Hydra::UpdateFightingHeadTargets(float switchDuration) {
    if (!IsTimeToSwitchTargets(switchDuration)) return;
    for (const Ref<HydraHead>& head : currentFightingHeads) head->ChangeTarget(WingmanManager::Instance()->GetRandomPlayerTarget(nullptr));
}

// Lets the next head attack when the delay is over. If that head is dead, none attacks until the next delay is over.
void Boss_Hydra::UpdateHydraHeadAttack() {
    if ((delayBetweenHeadAttacksTimer += DeltaTime()) < delayBetweenHeadAttacksCurrent) return;
    delayBetweenHeadAttacksTimer = 0;
    std::ranges::rotate(headsAttackQueue, headsAttackQueue.begin() + 1);
    if (HydraHead& head = *headsAttackQueue.back(); head.IsAlive()) head.Attack(SnapCheck(head));
}

// Returns whether this head may snap. Heads snap only in the first phase, one at a time: the one that is nearest to its target.
bool Boss_Hydra::SnapCheck(HydraHead& head) {
    if (currentPhaseIndex > 2 || (snappingHead && snappingHead->isSnapping && snappingHead->IsAlive())) return false;
    const auto way = [](const Ref<HydraHead>& one) {
        return one->MaySnap() ? glm::distance(Vec2(one->weakSpot->object->Position()), one->TargetPosition()) : engine::Infinity;
    };
    if (!head.MaySnap() || std::ranges::min(currentFightingHeads, {}, way) != &head) return false;
    snappingHead = &head;
    return true;
}

bool Boss_Hydra::AllFightingHeadsKilled() {
    return std::ranges::none_of(currentFightingHeads, [](const Ref<HydraHead>& head) { return head->IsAlive(); });
}

void Boss_Hydra::KillFightingHeads() {
    for (const Ref<HydraHead>& head : currentFightingHeads) head->Kill();
}

void Boss_Hydra::HideLifeBars() {
    for (const Ref<HydraHead>& head : currentFightingHeads) head->InstantPermanentReviveClockRemoval();
}

} // namespace Vask
