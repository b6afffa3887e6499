#include "bosses/eagle/Boss_Eagle.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/Switcher.h"
#include "bosses/eagle/ElectroEgg.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "story/text/Language.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// The eagle rests, dives or lays an egg, leaves the screen downwards, and comes back from above, again and again.
Routine Boss_Eagle::Phase2() {
    P2PhaseSetup();
    for (;;) {
        co_await FlyTo(InBattleArea(p2MotionCenter), 2 * p2IntroSpeed);
        co_await P2AngryMotherPhase();
        if (shootingPatternModule.signal == P2_EGG) co_await LayEgg();
        else co_await Dive();
        SetBirdHighUpInTheSky();
    }
}

void Boss_Eagle::P2PhaseSetup() {
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(p2Weapons);
    P2WeakSpotsImmortalityToggle(true);
    p2EggWeakspot->ToggleWeakSpot(false, false);
    Start(DelyaedWingmenDeactivation());
}

void Boss_Eagle::SetBirdHighUpInTheSky() {
    const float startLine = BattleArea::Instance()->battleAreaBounds.Max().y + EAGLE_VISIBILITY_DISTANCE_TO_BA;
    object->SetPosition({InBattleArea(p2MotionCenter).x, startLine, 0});
}

// Lets the eagle rest until its gun pattern gives the signal to dive or to lay an egg. Only while it rests can it be hurt.
Routine Boss_Eagle::P2AngryMotherPhase() {
    p2AllowPhaseEnd = true;
    P2WeakSpotsImmortalityToggle(false);
    do {
        co_await NextFrame();
        enrage.UpdateEnragedFactor(DeltaTime());
        shootingPatternModule.Update();
        MoveHead(shootingPatternModule.signal);
    } while (!shootingPatternModule.SignalBegan(P2_CHARGE) && !shootingPatternModule.SignalBegan(P2_EGG));
    p2AllowPhaseEnd = false;
    P2WeakSpotsImmortalityToggle(true);
}

void Boss_Eagle::P2WeakSpotsImmortalityToggle(bool immortal) {
    p2Protection.clear();
    for (const Ref<WeakSpot>& spot : phases[1].weakSpotList)
        if (immortal && !spot->isOptional) p2Protection.push_back(spot->Hold(Freedom::BE_HURT));
}

// ---- the eagle leaves

Routine Boss_Eagle::Dive() {
    poweringUp->Play();
    co_await WaitOn(*timeRef, p2DelayCharge);
    Animate("Charge");
    Sounds::Play(SoundFxLabel::BossEagleCry_1, {.source = object});
    while (!std::exchange(animationFinished, false)) co_await NextFrame();
    for (; !LeaveDownwards(); co_await NextFrame()) P2Intermezzo();
}

Routine Boss_Eagle::LayEgg() {
    constexpr float layingSpeed = 1.666f;
    eggState = EggState::IN_PREPARATION;
    p2EggWeakspot->healthHandler->ResetHealth(-1);
    p2EggWeakspot->ToggleWeakSpot(true, true);
    spawns.spawnTimer = 0;
    Start(DelayedEnemySpawn());
    Animate("Eggcelent");
    for (; !std::exchange(animationFinished, false); co_await NextFrame()) {
        Advance(layingSpeed);
        P2Intermezzo();
    }
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get("T_WARNING_BOSSHINT_CLOSEKILL"), "", p2EggWarningMessageDisplayDuration, 2, true, true, false);
    eggLine.Say();
    for (bool hasLeft = false; !hasLeft || !p2EggWeakspot->isDead; co_await NextFrame()) {
        if (!hasLeft) hasLeft = LeaveDownwards();
        P2Intermezzo();
        MoveEgg(hasLeft);
    }
}

/// Flies down for one frame. Returns true once the eagle is out of sight.
bool Boss_Eagle::LeaveDownwards() {
    Advance(p2ChargeSpeed);
    if (object->Position().y >= BattleArea::Instance()->battleAreaBounds.Min().y - EAGLE_VISIBILITY_DISTANCE_TO_BA) return false;
    poweringUp->Stop();
    speedLines->Stop();
    Animate("Stop");
    return true;
}

void Boss_Eagle::Bukawk() {
    animationFinished = true;
    speedLines->Play();
}

// ---- the egg

void Boss_Eagle::EggInTheHole() {
    if (p2EggWeakspot->isDead) return;                  // a skip has broken it already
    p2EggTransform->SetPosition(p2EggStartAnchor->Position());
    p2EggRecreation->Activate();
    eggState = EggState::IN_PREPARATION;
    eggEmission->Play();
    p2Egg->ToggleActivity(true);
}

Routine Boss_Eagle::DelayedEnemySpawn() {
    co_await WaitOn(*timeRef, p2DelayTillFirstSpawn);
    if (!p2EggWeakspot->isDead) spawns.SpawnNextAddsNow();
}

// Sends more enemies from time to time, until the egg is broken.
void Boss_Eagle::P2Intermezzo() {
    enrage.UpdateEnragedFactor(DeltaTime());
    if (!p2EggWeakspot->isDead) spawns.CheckForSpawningAdds(enrage.Between(p2spawnDurationBase, p2spawnDurationEnraged));
}

// Moves the egg to the middle. If `mayWork` is true, the egg begins to shock the squad there.
void Boss_Eagle::MoveEgg(bool mayWork) {
    constexpr float speed = 4, isThere = 0.32f;
    if (eggState == EggState::DONE) return p2Egg->UpdateMe(DeltaTime());
    const Vec2 middle(BattleArea::Instance()->object->Position());
    const Vec2 place = engine::MoveTowards(Vec2(p2EggTransform->Position()), middle, speed * DeltaTime());
    p2EggTransform->SetPosition(Vec3(place, 0));
    if (mayWork && glm::distance(place, middle) <= isThere) eggState = EggState::DONE;
}

// ---- the end of the phase

bool Boss_Eagle::P2WeakSpotsDestroyed() { return p2AllowPhaseEnd && phases[1].AllWeakspotsDestroyed(); }

static void EndBeams(const PatternWeapons& guns) {
    for (const Ref<BossWeapon>& weapon : guns.weapons)
        if (weapon) weapon->weaponHandler->DisableParentedProjectiles(false);
}

void Boss_Eagle::P2PhaseEnded() {
    P2WeakSpotsImmortalityToggle(false);
    spawns.KillAllAdds();
    EndBeams(p2Weapons);
}

} // namespace Vask
