/*
 * Runs the alpha's side of the fight: its rise, its phase alone, the hunt with all wolves, the
 * nights and the final vanishing. Phases 2 and 3 both call RiseOnce and wait for `isUp` before
 * their loops begin; the loops have no exit, and the finish checks decide when a phase is over.
 * Both steer their guns through one pattern module, which each resets to its own weapons. Haze and
 * night are recorded as Changes, so that one Undo takes back what they altered.
 */
#include "bosses/wolfpack/Boss_WolfPack.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/animation/Animator.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "input/vibration/VibrationManager.h"
#include "motion/MotionHandler.h"
#include "story/text/Language.h"
#include "story/text/Strings.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/Weapon.h"
#include "weapons/pool/ProjectilePool.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"
#include "world/layers/LayerManager.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

// ---- the alpha's altitude

Routine Boss_WolfPack::ChangeAlphaAltitude(ALTITUDE* newAltitude) {
    // Haze, layer, weak spot and weapons change at once, and just the tilt takes time. It is
    // awaited, so Rise sets `isUp` when the alpha has arrived.
    LieInHaze(shaderManager, newAltitude, haze);
    LayerManager::SpecialMove(wolfAlphaTransform->GetAllInChildren<engine::Renderer>(engine::WithInactive), newAltitude, this);
    alphaWeakSpot->altitude = newAltitude;
    for (const BossPhase* phase : {&phases[1], &phases[2]})
        for (const Ref<BossWeapon>& weapon : phase->bossWeaponUnits) weapon->altitude = newAltitude;
    co_await TiltToAltitude(newAltitude);
}

void Boss_WolfPack::RiseOnce() {
    // Phase3 asks for this too, because phase 2 can be cut short in its first two seconds, before
    // it has raised the alpha.
    if (!std::exchange(rises, true)) Start(Rise());
}

Routine Boss_WolfPack::Rise() {
    wolfAlphaFx->object->SetPosition(wolfAlphaTransform->Position());
    wolfAlphaFx->Play();
    Sounds::Play(SoundFxLabel::BossSteam, {.source = wolfAlphaTransform});
    // A particle born at the very end of the emission can live `startLifetime.max` seconds more,
    // so both times are added.
    co_await WaitOn(*timeRef, wolfAlphaFx->duration + wolfAlphaFx->startLifetime.max);
    Sounds::Play(SoundFxLabel::BossSpecial, {.source = wolfAlphaTransform});
    co_await ChangeAlphaAltitude(CameraSystem::Instance()->currentAltitude);
    isUp = true;
    GiveTimeToLeave();
    // Comes last, so that the alpha cannot be touched before it is on the players' altitude.
    ToggleAlphaColliders(true);
}

void Boss_WolfPack::ToggleAlphaColliders(bool enabled) {
    for (const Ref<ColliderHandler>& colliders : {alphaWeakSpot->colliderHandler, colliderHandler}) {
        if (enabled) colliders->EnableAllColliders(false);
        else colliders->DisableAllColliders(false);
    }
}

// ---- the alpha alone

Routine Boss_WolfPack::Phase2() {
    ToggleAlphaColliders(false);
    // The enrage clock advances in P2Action, so the time spent rising does not count.
    enrage.Reset(p2EnrageStartTime, p2EnrageMaxTime);
    shootingPatternModule.Reset(p2Weapons);
    co_await WaitOn(*timeRef, 2);
    RiseOnce();
    while (!isUp) co_await NextFrame();
    for (;; co_await NextFrame()) P2Action();
}

void Boss_WolfPack::P2Action() {
    P2Enrage();
    shootingPatternModule.Update();
    MouthControl();
}

void Boss_WolfPack::P2Enrage() {
    enrage.UpdateEnragedFactor(DeltaTime());
    motionHandler->baseSpeed = enrage.Between(p2SpeedBase, p2SpeedEnraged);
    const float reload = enrage.Between(1, p2WeaponReloadTimeModifierEnraged);
    // The guns take a factor on their present reload time, so they get the ratio of new to old.
    // When the value goes from 0.9 to 0.8, the change is 0.8 / 0.9 = 0.889; passing 0.8 itself in
    // each frame would shrink the time again and again.
    const float change = reload / std::exchange(p2WeaponReloadTimeModifierCurrent, reload);
    for (const Ref<BossWeapon>& gun : p2Weapons.weapons)
        if (gun) gun->defaultWeapon()->ModifyReloadTime(change, false);
}

// The order of the enum Signal is that of specialSignalNames; change both together. If both
// signals begin in one frame, the mouth ends up closed.
void Boss_WolfPack::MouthControl() {
    if (shootingPatternModule.SignalBegan(Mouth_Open)) SetMouth(true);
    if (shootingPatternModule.SignalBegan(Mouth_Close)) SetMouth(false);
}

void Boss_WolfPack::SetMouth(bool open) {
    if (std::exchange(mouthOpen, open) == open) return;
    mouthAnimator->SetTrigger(open ? "Mouth_Open" : "Mouth_Close");
    if (open) Sounds::Play(SoundFxLabel::BossBreath, {.source = wolfAlphaTransform});
}

// This check also acts: it shuts the mouth, because the hunt does not call MouthControl and an
// open mouth would stay open.
bool Boss_WolfPack::AlphaWolveBeaten() {
    const HealthHandler& alpha = *alphaWeakSpot->healthHandler;
    if (alpha.hp > alpha.currentMaxHp * p2AlphaHealthFactor) return false;
    SetMouth(false);
    return true;
}

void Boss_WolfPack::HealTheAlphaWolf(float amount) {
    // A dead alpha must not be revived by a late missile. While it lives, 10 points of damage heal
    // 20 with the default factor, which can put off the end of phase 2.
    if (!alphaWeakSpot || alphaWeakSpot->healthHandler->hp <= 0) return;
    alphaWeakSpot->healthHandler->Heal(ghostMissilesHealingFactor * amount, nullptr);
    Regenerate(*alphaWeakSpot->object, 1.75f);
}

void Boss_WolfPack::Regenerate(const SceneObject& at, float size) {
    // The front of the queue is the burst used longest ago. It is played anew even if it is still
    // visible.
    const Effect burst = regenerationFxPool.front();
    regenerationFxPool.pop_front();
    regenerationFxPool.push_back(burst);
    burst->object->SetPosition(at.Position());
    burst->object->SetLocalScale(size);
    burst->Restart();
}

// ---- the hunt

Routine Boss_WolfPack::Phase3() {
    if (!isUp) ToggleAlphaColliders(false);
    shootingPatternModule.Reset(p3Weapons);
    for (const Ref<NPCAircraftInfoHUD>& bar : hpBars) bar->object->SetActive(false);
    ClearScreen();
    RiseOnce();
    co_await FlyTo(InBattleArea(p3RestingPosition), p1IntroSpeed);
    while (!isUp) co_await NextFrame();
    P3StartTheWyldHunt();
    for (;; co_await NextFrame()) {
        P3Action();
        // The night itself bars harm to the alpha, so it can die at the earliest when its first
        // night in the hunt is over.
        if (DarkOne().IsNight()) alphaWeakSpot->healthHandler->keepHealthAtOne = false;
    }
}

void Boss_WolfPack::P3StartTheWyldHunt() {
    wolfAlphaFx->object->SetPosition(wolfAlphaTransform->Position());
    wolfAlphaFx->Play();
    for (const auto& wolf : wolfPack) {
        wolf->combinedAssault = true;
        wolf->Activate(wolf->parts.huntPlace->Position());
    }
}

void Boss_WolfPack::P3Action() {
    UpdateRandomTargetsForSquad(p3TargetSwitchDuration);
    P3UpdateHealEffect();
    // At night the target switches and the healing lights go on, but patterns, wolf updates and
    // strafing pause.
    if (DarkOne().IsNight()) return;
    shootingPatternModule.Update();
    // Passed on before UpdateWolves, so the dark wolf can see it in this same frame.
    if (shootingPatternModule.SignalBegan(P3_Darkness_Trigger)) DarkOne().externalDarknessTrigger = true;
    UpdateWolves();
    const Vec2 reach = InBattleArea({p3AlphaStrafingExtent, p3RestingPosition.y});
    p3AlphaStrafeRight = Strafing(object, p3AlphaStrafeRight, p3AlphaSpeedCurrent, p3AlphaStrafingSpeed, reach.x, reach.y, 0, 1);
}

// Shows light that streams from the alpha to each wolf, and bursts there. This is only for show: it heals nobody.
void Boss_WolfPack::P3UpdateHealEffect() {
    constexpr float speed = 2, isThere = 0.3f;
    for (const auto& wolf : wolfPack) {
        engine::ParticleSystem& stream = *wolf->parts.stream;
        // A stream that has stopped starts again at the alpha, then follows the wolf's present
        // position. For a resting wolf 6 units away, it takes (6 - 0.3) / 2 = 2.85 seconds to
        // arrive.
        if (!stream.IsEmitting()) {
            stream.object->SetPosition(wolfAlphaTransform->Position());
            stream.Play();
        }
        const Vec3 end = wolf->parts.body->Position();
        stream.object->SetPosition(engine::MoveTowards(stream.object->Position(), end, speed * DeltaTime()));
        if (glm::distance(Vec2(stream.object->Position()), Vec2(end)) >= isThere) continue;
        stream.Stop();
        Regenerate(*wolf->parts.body, 1);
    }
}

// The wolves fall with the alpha, whatever health they have left. Their streams are stopped here,
// because nothing steers them once P3Action no longer runs.
void Boss_WolfPack::AlphaWolfDied(int) {
    DarkOne().EndNight();
    for (const auto& wolf : wolfPack) {
        wolf->Die();
        wolf->parts.stream->Stop();
    }
    SetMouth(false);
}

bool Boss_WolfPack::WolfPackDefeated() { return alphaWeakSpot->healthHandler->IsDead(); }

// ---- haze and night

void Boss_WolfPack::Shade(const Ref<ShaderManager>& looks, int priority, Color color, Changes& until) {
    const int tint = looks->AddColorAction(priority, 0.5f, false, 1, -1, true, false, {color});
    // The undo step remembers the number of this tint, so other tints on the same looks stay.
    until.OnUndo(looks, [tint](ShaderManager& same) { same.RemoveColorAction(tint); });
}

void Boss_WolfPack::LieInHaze(const Ref<ShaderManager>& looks, const ALTITUDE* at, Changes& haze) {
    constexpr Color hazeColor(0.45f, 0.52f, 0.64f, 1);
    // The old tint goes first, so two calls with the low altitude do not stack. LOW is recognised
    // by its address.
    haze.Undo();
    if (at == &ALTITUDE::LOW) Shade(looks, ShaderManager::LOW_PRIORITY, hazeColor, haze);
}

// What the night alters is entered in `until`, including what the wolves add in JoinNight. A
// change made here without an undo step would outlast the night.
void Boss_WolfPack::BringTheNight(Changes& until) {
    constexpr float warning = 3, blinking = 2;
    WingmanManager::Instance()->GhostBusting();
    ClearScreen();
    for (const auto& wolf : wolfPack) wolf->JoinNight(until);

    until.Hold(*alphaWeakSpot, Freedom::BE_HURT);
    ToggleAlphaColliders(false);
    // In a night of phase 1 the alpha lies low, so `isUp` is false and its colliders stay off. In
    // the hunt they come back.
    until.OnUndo(Ref(this), [](Boss_WolfPack& pack) {
        pack.GiveTimeToLeave();
        pack.ToggleAlphaColliders(pack.isUp);
    });
    Shade(shaderManager, ShaderManager::HIGH_PRIORITY, nightColor, until);

    Sounds::Play(SoundFxLabel::BossBehaviourChange, {.source = object, .alwaysHearable = true});
    howToHide.Say();
    ScreenEffects::Instance()->ShowWarningMessage(Language::Get(Strings::T_WARNING_BOSSHINT_DONTMOVE), {}, warning, blinking, true, true, false);
    // The undo step shares ownership of the node, so it can stop the rumble long after this method
    // has returned.
    const auto rumble = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().bossWolfpack.darkness, VibrationManager::ALL_PLAYERS, 0.0f);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, rumble);
    until.OnUndo(Ref(this), [rumble](Boss_WolfPack&) { rumble->Stop(); });
}

// ---- the pack's end

void Boss_WolfPack::P3PhaseEnded() {
    ProjectilePool::Instance()->ClearScreenOfOtherProjectiles();
    SilenceCurrentPhase();
    colliderHandler->DisableAllColliders(false);
    idleSound.StopNow();
    Sounds::Play(SoundFxLabel::CUTSCENE_AXIS_03_05_WolfpackAppearance, {.source = object, .alwaysHearable = true});
    Animate("Howl");
    Start(Vanish());
}

Routine Boss_WolfPack::Vanish() {
    constexpr float drift = 1.6f;
    // The flight is started but not awaited, so the pack drifts while it burns. With the default
    // times, the last wolf is gone after 2 + 2 + 1 + 4 * 0.5 = 7 seconds.
    Start(FlyTo(InBattleArea({0, 0.25f}), drift));
    co_await WaitOn(*timeRef, p3VanishDelayTillStart);
    co_await BurnAway(wolfAlphaTransform, wolfAlphaVanish, p3VanishFadeOutDurationAlphaWolf);
    co_await WaitOn(*timeRef, p3VanishInbetweenDelay);
    for (const WolfType next : {WolfType::WIND, WolfType::FIRE, WolfType::DARKNESS, WolfType::ICE}) {
        const WolfParts& wolf = WolfOf(next).parts;
        co_await BurnAway(wolf.body, wolf.vanishes, p3VanishFadeOutDuration);
    }
}

// Burns a wolf away. Collects its pictures before `vanishes` is switched on, because those of this effect must not burn.
Routine Boss_WolfPack::BurnAway(Ref<SceneObject> wolf, Effect vanishes, float duration) {
    static const int threshold = engine::ParameterId("_Threshold");
    std::vector<Ref<engine::SpriteRenderer>> looks;
    // The threshold is later set on each renderer and not on the shared material, so wolves that
    // await their turn do not burn yet. The references are checked in each frame, because a sprite
    // may be destroyed meanwhile.
    for (engine::SpriteRenderer* look : wolf->GetAllInChildren<engine::SpriteRenderer>(engine::ActiveOnly)) looks.emplace_back(look)->material = dissolve;
    for (engine::ParticleSystem* glow : wolf->GetAllInChildren<engine::ParticleSystem>(engine::ActiveOnly)) glow->Stop();
    vanishes->object->SetActive(true);
    vanishes->Play();
    for (Tween burn(*timeRef, duration); burn; co_await burn.Next())
        for (const Ref<engine::SpriteRenderer>& look : looks)
            if (look) look->parameters.Set(threshold, burn.Part());
}

} // namespace Vask
