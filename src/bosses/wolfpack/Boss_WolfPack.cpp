/*
 * Prepares the pack's fight and runs its first phase; the alpha's own phases build on the state
 * set up here. Preload collects the weapons and the alpha's weak spot, creates the four wolves and
 * fills the dialogue and effect pools. Phase1 then flies in, calls SignalWolfBeaten once to begin
 * the chain, and updates the wolves in each frame. From there one counter both picks the next wolf
 * and tells when the phase is over. Wolf updates, target switching and screen clearing also serve
 * the hunt.
 */
#include "bosses/wolfpack/Boss_WolfPack.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/wolfpack/DarknessWolf.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/content/Template.h"
#include "engine/draw/Material.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/ui/RectTransform.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/labels/CountdownMessage.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "motion/MotionHandler.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/missiles/BossMissiles.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/DamagingArea.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/ShaderManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(WolfParts, void, body, wings, lamp, restingPlace, huntPlace, icon, appears, stream, vanishes)
FIELDS(Boss_WolfPack, Boss, wolfIce, wolfWind, wolfFire, wolfDarkness, wolfBaseSpeed, wolfFireRamSpeed, wolfFireRing, wolfFireInitialDPS,
       wolfFireDebuffDps, wolfFireDebuffDpsInterval, wolfFireDebuffDpsDuration, wolfDarknessIdleDuration, wolfDarknessFreezeDuration,
       moveSmoothCurve, wolfAlphaTransform, wolfAlphaWeakspotTransform, mouthAnimator, wolfAlphaFx, wolfAlphaVanish, wolfRegenerationFx,
       ghostMissilesHealingFactor, dissolve, p1StartPosition, p1IntroSpeed, p1TargetSwitchDuration, p1WolfSpawnSequence, p1RestingAltitude,
       p2EnrageStartTime, p2EnrageMaxTime, p2SpeedBase, p2SpeedEnraged, p2WeaponReloadTimeModifierEnraged, p2AlphaHealthFactor,
       p3RestingPosition, p3FireWolfSpeed, p3AlphaStrafingSpeed, p3AlphaStrafingExtent, p3TargetSwitchDuration, p3VanishDelayTillStart,
       p3VanishInbetweenDelay, p3VanishFadeOutDuration, p3VanishFadeOutDurationAlphaWolf)

// Slots of the first phase's guns. Those of the wolves are 1 to 4, in the order of WolfType.
static constexpr int iceSlot = 1, fireTrailSlot = 5, judgementSlot = 6;

// The third entry asks for no weak spot, because Preload lends that phase the alpha's from the
// second.
BossNeeds Boss_WolfPack::Needs() const {
    return {.phases = {{.weakSpots = 4, .slots = {1, 2, 3, 4, fireTrailSlot, judgementSlot}},
                       {.weakSpots = 1, .ways = 1, .patterns = true},
                       {.patterns = true}},
            .fields = {"wolfIce", "wolfWind", "wolfFire", "wolfDarkness", "wolfFireRing", "wolfAlphaTransform", "wolfAlphaWeakspotTransform",
                       "mouthAnimator", "wolfAlphaFx", "wolfAlphaVanish", "wolfRegenerationFx", "dissolve"}};
}

// The order fixes the indices used elsewhere, such as phases[1] for the alpha alone and
// currentPhaseIndex == 2 for the hunt.
void Boss_WolfPack::GeneratePhases() {
    AddPhase({.script = &Boss_WolfPack::Phase1, .PhaseIsFinished = &Boss_WolfPack::AllSmallWolvesBeaten, .PhaseEnded = &Boss_WolfPack::P1PhaseEnded});
    AddPhase({.script = &Boss_WolfPack::Phase2, .way = 0, .PhaseIsFinished = &Boss_WolfPack::AlphaWolveBeaten});
    AddPhase({.script = &Boss_WolfPack::Phase3, .PhaseIsFinished = &Boss_WolfPack::WolfPackDefeated, .PhaseEnded = &Boss_WolfPack::P3PhaseEnded});
}

void Boss_WolfPack::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    Boss::Preload(data, bossEventData);
    alphaWeakSpot = wolfAlphaWeakspotTransform->GetInChildren<WeakSpot>(engine::WithInactive);
    alphaWeakSpot->healthHandler->OnDeath.Add(this, &Boss_WolfPack::AlphaWolfDied);
    // Until the first night of phase 3, the alpha cannot die. Otherwise a strong squad would win before the other wolves rise.
    alphaWeakSpot->healthHandler->keepHealthAtOne = true;
    // Both phases share one weak spot, so the damage of phase 2 carries over into the hunt.
    phases[2].AddWeakspots(phases[1].weakSpotList);
    p2Weapons = PrepareShootingPatternWeapons(1);
    p3Weapons = PrepareShootingPatternWeapons(2);
    shootingPatternModule = ShootingPatternModule(p2Weapons, timeRef);
    GenerateSmallWolves();
    SetupRegenerationFx();
    // Under the battle area, the effect does not move with the alpha. Rise and P3StartTheWyldHunt
    // therefore set its position before they play it.
    wolfAlphaFx->object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    PrepareTalk();
}

// The four lines of the crows use texts 13 to 16, and howToHide uses 12.
void Boss_WolfPack::PrepareTalk() {
    constexpr int firstLine = 13;
    const auto key = [](int text) { return engine::ToText("T_CAMPAIGN_AXIS_03_05_TEXT_", text); };
    for (int i = 0; i < int(bossDialogues.size()); ++i)
        bossDialogues[std::size_t(i)] = BossLine(CharacterIdentity::CROWS, {.textMakro = key(firstLine + i),
                                                                            .duration = 3,
                                                                            .entryPosition = DialogueBoxDirection::BOTTOM,
                                                                            .portraitPos = i % 2 ? PortraitPosition::LEFT : PortraitPosition::RIGHT,
                                                                            .showSpeakerFx = false,
                                                                            .playRadioSfx = false,
                                                                            .crowTransmission = true});
    howToHide = BossLine(CharacterIdentity::AXIS_LISBET_MORROW,
                         {.textMakro = key(firstLine - 1), .duration = 5, .entryPosition = DialogueBoxDirection::BOTTOM});
}

void Boss_WolfPack::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    PlayIdleSound(SoundFxLabel::BossIdle, wolfAlphaTransform.Get());
}

// WolfOf uses the WolfType as an index, so the wolves must be pushed in the order of that enum.
void Boss_WolfPack::GenerateSmallWolves() {
    const WolfParts* parts[] = {&wolfIce, &wolfWind, &wolfFire, &wolfDarkness};
    // The boss's shader manager gives up the wolves' renderers. Otherwise a tint meant for the
    // alpha would colour them too.
    for (const WolfParts* wolf : parts) shaderManager->RemoveRenderers(wolf->body.Get());
    const auto guns = [this](WolfType type) { return phases[0].WeaponsInSlot(iceSlot + int(type)); };
    wolfPack.push_back(std::make_unique<IceWolf>(*this, wolfIce, guns(WolfType::ICE)));
    wolfPack.push_back(std::make_unique<WindWolf>(*this, wolfWind, guns(WolfType::WIND)));
    wolfPack.push_back(std::make_unique<FireWolf>(*this, wolfFire, guns(WolfType::FIRE), phases[0].WeaponsInSlot(fireTrailSlot).back()));
    wolfPack.push_back(std::make_unique<DarknessWolf>(*this, wolfDarkness, guns(WolfType::DARKNESS), phases[0].WeaponsInSlot(judgementSlot)));

    const HUDManager& hud = *GameController::Instance()->hudManager;
    for (const auto& wolf : wolfPack) {
        auto* bar = engine::Instantiate(hud.healthBoxTemplate->Root(), hud.activeHUDRect->object)->Get<NPCAircraftInfoHUD>();
        bar->SetupDisplay(*wolf->weakSpot, {0, 60}, 1.5f, 3, nullptr);
        hpBars.emplace_back(bar);
    }
}

// Regenerate takes the copies in turn, so bursts can overlap; the seventh one reuses the first
// copy. They hang under the battle area, so a burst stays where it went off.
void Boss_WolfPack::SetupRegenerationFx() {
    constexpr int bursts = 6;
    SceneObject* sky = BattleArea::Instance()->MissionRelated.Get();
    for (int i = 0; i < bursts; ++i) regenerationFxPool.emplace_back(engine::Instantiate(wolfRegenerationFx->object, sky)->Get<engine::ParticleSystem>());
}

// The cast is unchecked. It holds because GenerateSmallWolves stores a DarknessWolf at this index.
DarknessWolf& Boss_WolfPack::DarkOne() const { return static_cast<DarknessWolf&>(WolfOf(WolfType::DARKNESS)); }

// A night's tint and rumble last until they are undone, so a lost game has to end the night as
// well.
void Boss_WolfPack::OnGameOver() { DarkOne().EndNight(); }

// Cuts a phase short by making its own finish check come true, and puts the boss where the fight
// expects it.
void Boss_WolfPack::EndCurrentPhase() {
    const auto jumpTo = [this](Vec2 parts) { object->SetPosition(Vec3(InBattleArea(parts), 0)); };
    if (currentPhaseIndex == 0) {
        // A wolf may still be in the three seconds before its activation. Without this flag it
        // would join after the phase is over.
        blockDelayedWolfActivation = true;
        p1WolvesBeatenCounter = int(p1WolfSpawnSequence.size());
        jumpTo(p1StartPosition);
    } else if (currentPhaseIndex == 1) {
        HealthHandler& alpha = *alphaWeakSpot->healthHandler;
        // The minimum keeps a weaker alpha from being healed: with 1000 health at most and a
        // factor of 0.5, 800 becomes 500, but 300 stays 300. Exactly 500 is enough for
        // AlphaWolveBeaten.
        alpha.SetHP(std::min(alpha.hp, p2AlphaHealthFactor * alpha.currentMaxHp), alpha.currentMaxHp);
        jumpTo(p3RestingPosition);
    } else {
        // Lifted first, because before the first night of the hunt the alpha would otherwise be
        // held at one health.
        alphaWeakSpot->healthHandler->keepHealthAtOne = false;
        DestroyWeakSpot(alphaWeakSpot.Get());
    }
}

// ---- the wolves, one after the other

Routine Boss_WolfPack::Phase1() {
    for (const auto& wolf : wolfPack) {
        wolf->weakSpot->colliderHandler->DisableAllColliders(false);
        wolf->weakSpot->motionHandler->FadeOutRelativeMotion(3);
    }
    co_await FlyTo(InBattleArea(p1StartPosition), p1IntroSpeed);
    SignalWolfBeaten();
    // The first wolf goes down with the rest. Its activation waits three seconds, so it comes
    // after this call.
    LieDown();
    for (;; co_await NextFrame()) {
        UpdateRandomTargetsForSquad(p1TargetSwitchDuration);
        UpdateWolves();
    }
}

void Boss_WolfPack::LieDown() {
    // `isUp` turns false at once, though the way down takes time, so a second call returns here.
    if (!std::exchange(isUp, false)) return;
    for (const auto& wolf : wolfPack) wolf->LieDown();
    Start(ChangeAlphaAltitude(&ALTITUDE::LOW));
}

void Boss_WolfPack::SignalWolfBeaten() {
    const int beaten = ++p1WolvesBeatenCounter, all = int(p1WolfSpawnSequence.size());
    // A defeat in another phase, or after EndCurrentPhase has set the counter to its limit, is
    // counted but has no further effect here.
    if (currentPhaseIndex != 0 || beaten > all) return;
    ClearScreen();
    if (beaten < int(bossDialogues.size())) bossDialogues[std::size_t(beaten)].Say();
    if (beaten > 0) {
        WeakSpot* loser = WolfOf(p1WolfSpawnSequence[std::size_t(beaten) - 1]).weakSpot.Get();
        const EffectPoolItemRef burst =
            EffectsPool::Instance()->Get(FXPoolDict::CrowMineExplosion, loser, RelativeHeight::OVER, nullptr, true, RelativeHeight::STAY);
        if (burst) burst->effectObject->SetPosition(loser->object->Position());
    }
    if (beaten < all) Start(DelayedWolfActivation(&WolfOf(p1WolfSpawnSequence[std::size_t(beaten)])));
}

Routine Boss_WolfPack::DelayedWolfActivation(Ref<Wolf> newActiveWolf) {
    co_await WaitOn(*timeRef, 3);
    // Asked after the wait, since the phase may have ended in the meantime.
    if (blockDelayedWolfActivation) co_return;
    newActiveWolf->Activate(BattleArea::Instance()->object->Position());
    if (const Ref countdown = ScreenEffects::Instance()->countdownMessage)
        countdown->StartCountdown(3, 1, 0.25f, 0.25f, {.finalSprite = newActiveWolf->parts.icon, .spriteSizeMod = 4});
}

void Boss_WolfPack::P1PhaseEnded() {
    blockDelayedWolfActivation = true;
    DarkOne().EndNight();
    // Does nothing if Phase1 got that far. It matters when the phase is cut short while the boss
    // is still flying in.
    LieDown();
    for (const auto& wolf : wolfPack) wolf->SendBack();
}

// ---- used by several phases

void Boss_WolfPack::UpdateWolves() {
    for (const auto& wolf : wolfPack) wolf->Update(DeltaTime());
}

void Boss_WolfPack::UpdateRandomTargetsForSquad(float switchDuration) {
    // Time beyond the limit is dropped: with 5 seconds, a frame that brings the timer to 5.01 sets
    // it back to 0.
    if ((targetSwitchTimer += DeltaTime()) < switchDuration) return;
    targetSwitchTimer = 0;
    for (const auto& wolf : wolfPack)
        if (wolf->state != Wolf::WolfState::INACTIVE) wolf->GetNewRandomTarget();
}

// Removes the enemies' missiles, ghost missiles and flames. Bullets and judgement missiles fly on.
void Boss_WolfPack::ClearScreen() const {
    // The objects behind typeid live until the program ends, so a static list may keep pointers to
    // them.
    static const std::type_info* const projectilesToClean[] = {&typeid(MissileMovement), &typeid(DamagingArea), &typeid(GhostMissile)};
    ProjectilePool::Instance()->ClearScreenOfOtherProjectiles(projectilesToClean);
}

} // namespace Vask
