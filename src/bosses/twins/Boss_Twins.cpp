/*
 * Builds a boss out of three parts, two sisters and a machine, and holds what its phases have in
 * common. Preload gathers each sister's weak spot, dodge and animator in one record, hangs effects
 * on the parts and gives the guns their roles; Spawn then places the parts and listens for a
 * sister's fall. The phase scripts work on those records. Phases are addressed by their number in
 * `Phase`, so the phase list, the list of needs and the enum have to keep the same order.
 */
#include "bosses/twins/Boss_Twins.h"

#include "audio/Sounds.h"
#include "bosses/common/BossWeapon.h"
#include "bosses/common/ForceField.h"
#include "bosses/common/Shield.h"
#include "bosses/common/Switcher.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/types/SoundFxLabel.h"
#include "engine/animation/Animator.h"
#include "engine/draw/Sprite.h"
#include "engine/particles/ParticleSystem.h"
#include "hud/indicators/HUD_BossIndicator.h"
#include "hud/widgets/ProgressBarRound.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/FormationTarget.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(Boss_Twins, Boss, devilEntity, angelEntity, transformerEntity, devilAnimator, angelAnimator, transformerAnimator, devilSpawnRotation,
       angelSpawnRotation, transformerSpawnRotation, devilSpawnPosition, angelSpawnPosition, devilBarSprite, angelBarSprite,
       p1PercentualDamageThreshold, p1DevilHpMin, p1AngelHpMin, p1EntryDistance, p1TimeTillStartShooting, p1EnrageStartTime, p1EnrageMaxTime,
       p1StrafingSpeedBase, p1StrafingSpeedEnraged, p1StrafingSwitchTimeBase, p1StrafingSwitchTimeEnraged, p1RelativeStrafingMaxExtend,
       p1StrafingHeightTop, p1StrafingHeightBottom, healAuraEffect, healRate, damageAuraEffect, dealThePainAura, healThePainAura,
       healThePainAuraHealthAdded, transformationPosition, moveToTransformationSpeed, combineTwins, seperateTwins, transformationEffect,
       p2ShieldRadius, p2BlackHoleDuration, p2BlackHoleDamage, p2SuckInStrength, p2DurationTillMaxSuckInStrength, p2ForceField, p2Shield,
       p2BlackHoleAnchor, blackHoleLoop, blackHoleExplosion, electroEffects, p3CircleCenter, p3AngelDamagedPosition, p3DevilDamagedPosition,
       p3InitialDevilAngle, p3InitialAngelAngle, p3IntroSpeed, p3CircleSpeed, p3DamagedSpeed, p3AngularSpeedBase, p3AngularSpeedMax,
       p3RadiusMin, p3RadiusMax, p3ElipticWobbleSpeed, p3EnrageStartTime, p3EnrageMaxTime, reviveDevilTime, p3DevilReviveHpPercentage,
       consumeAngelTime, p3DevilTwinFusionHpHeal, p3HealAuraEffect, p3RetaliationRadius, finalDeathWaitingTime, devilDamaged, angelDamaged,
       devilUiAnchor, angelUiAnchor, reviveDevilTwin, devilTwinDeath, angelTwinDeath, soulFeast, raiseTheDead)

BossNeeds Boss_Twins::Needs() const {
    // One entry for each value of `Phase`, in that order; the empty braces stand for MERGING and
    // SPLITTING. The machine asks for four guns because Preload reads guns[0] to guns[3]. The
    // circle lists no weak spots, because Preload gives it those of the lanes.
    return {.phases = {{.weakSpots = 2, .slots = {DEVIL_TOP, DEVIL_BOTTOM, ANGEL_TOP, ANGEL_BOTTOM}},
                       {},
                       {.weakSpots = 1, .guns = 4, .patterns = true},
                       {},
                       {.slots = {STOLEN_WINGS, DEVIL_GUNS, ANGEL_GUNS}, .patterns = true}},
            .fields = {"devilEntity", "angelEntity", "transformerEntity", "devilAnimator", "angelAnimator", "transformerAnimator",
                       "p1StrafingSpeedBase", "p1StrafingSwitchTimeBase", "dealThePainAura", "healThePainAura", "healThePainAuraHealthAdded",
                       "moveToTransformationSpeed", "combineTwins", "seperateTwins", "transformationEffect", "p2ForceField", "p2Shield",
                       "p2BlackHoleAnchor", "blackHoleLoop", "blackHoleExplosion", "devilDamaged", "angelDamaged", "devilUiAnchor",
                       "angelUiAnchor", "reviveDevilTwin", "devilTwinDeath", "angelTwinDeath", "soulFeast", "raiseTheDead"},
            .clipEvents = {"StartBlackHoleLoop", "BlackHoleExplosion", "GoBackToShooting", "ReadyToSplitUp", "FocusCamOnAbsorption"}};
}

// The order has to match `Phase`: Preload uses MACHINE and CIRCLE as indices into `phases`, and
// Tick and EndCurrentPhase compare currentPhaseIndex with LANES.
void Boss_Twins::GeneratePhases() {
    AddPhase({.script = &Boss_Twins::Phase1, .PhaseIsFinished = &Boss_Twins::Phase1EnoughDamageDealt, .PhaseEnded = &Boss_Twins::Phase1Cleanup});
    AddPhase({.script = &Boss_Twins::PhaseTransformation});
    AddPhase({.script = &Boss_Twins::Phase2, .PhaseIsFinished = &Boss_Twins::Phase2EnoughDamageDealt, .PhaseEnded = &Boss_Twins::Phase2Cleanup});
    AddPhase({.script = &Boss_Twins::PhaseSplitUp});
    AddPhase({.script = &Boss_Twins::Phase3, .PhaseIsFinished = &Boss_Twins::Phase3SistersKilled, .PhaseEnded = &Boss_Twins::Phase3Cleanup});
}

// ---- while the level loads

static WeakSpot* WeakSpotOfPart(SceneObject& part) {
    auto* spot = part.Get<WeakSpot>();
    if (SceneObject* heart = part.FindInChildren("Heart", engine::WithInactive)) spot->healthHandler->ReinitializeHighlighting({heart});
    return spot;
}

static BossLine LineOfSister(CharacterIdentity speaker, const char* text, float seconds, PortraitPosition side) {
    return {speaker, {.textMakro = text, .duration = seconds, .entryPosition = DialogueBoxDirection::BOTTOM, .portraitPos = side, .showSpeakerFx = false}};
}

void Boss_Twins::Preload(const BossData& data, const EventData_Boss& bossEventData) {
    // Copies the effect first, so that Boss::Preload sorts the copy into the layer in which the boss is drawn, too.
    healThePainAuraHealthAddedTwin = engine::Instantiate(healThePainAuraHealthAdded->object, object)->Get<engine::ParticleSystem>();
    Boss::Preload(data, bossEventData);
    devil = MakeSister(*devilEntity, *devilAnimator, 3);
    angel = MakeSister(*angelEntity, *angelAnimator, 1.5f);
    devilTwin = devil.spot;
    angelTwin = angel.spot;
    transformer = WeakSpotOfPart(*transformerEntity);
    // The sisters from the lanes are fought again in the circle, with the same weak spots and the
    // same health handlers.
    phases[CIRCLE].OverwriteWeakspots(phases[LANES].weakSpotList);

    // The healing effect and its copy hang on different sisters, so a healing can show on both at
    // once. ConsumeAngel later moves the angel's two effects to the devil.
    for (const Effect& effect : {dealThePainAura, healThePainAuraHealthAddedTwin, soulFeast, raiseTheDead}) Attach(effect, devilEntity.Get());
    for (const Effect& effect : {healThePainAura, healThePainAuraHealthAdded}) Attach(effect, angelEntity.Get());
    for (const Effect& effect : {blackHoleLoop, blackHoleExplosion}) Attach(effect, p2BlackHoleAnchor.Get());
    damageShields = DamageShield::Make("Prefabs/FX/FX_Aircraft/FX_Impact_Shield", 5, devilEntity.Get());
    p2ForceField->Initialize(p2SuckInStrength);

    const SceneObject* clock = ResourceUtil::LoadResourcePrefab("Prefabs/UI/ProgressBar_Round", DLC::BASE_GAME);
    progressDisplay = engine::Instantiate(clock, ScreenEffects::Instance()->object)->Get<ProgressBarRound>();
    progressDisplay->scaling *= 2.2f;           // because the display is made for the size of an aircraft
    progressDisplay->HideBar(true);
    // The speaker is the sister who is left, not the one who fell: SpeakerPoint places
    // BOSS_AXIS_TWINS_TWO at the devil, who speaks when the angel falls, and BOSS_AXIS_TWINS_ONE
    // at the angel.
    angelDeathDialogue = LineOfSister(CharacterIdentity::BOSS_AXIS_TWINS_TWO, "T_CAMPAIGN_ALLIES_03_05_TEXT_11", 3, PortraitPosition::LEFT);
    devilDeathDialogue = LineOfSister(CharacterIdentity::BOSS_AXIS_TWINS_ONE, "T_CAMPAIGN_ALLIES_03_05_TEXT_12", 6, PortraitPosition::RIGHT);

    formationTarget = WingmanManager::Instance()->GetRandomTarget(nullptr);
    SetFormationTargetForAllBossWeapons(formationTarget.Get());
    p2Weapons = PrepareShootingPatternWeapons(MACHINE);
    p3Weapons = PrepareShootingPatternWeapons(CIRCLE);
    shootingPatternModule = ShootingPatternModule(p2Weapons, timeRef);
    // The place in this list decides a gun's role: 0 is the cannon, 1 the shockwave, 2 and 3 the
    // flamethrowers. Reordering the guns in the record without changing these lines would swap
    // their roles.
    const std::vector<Ref<BossWeapon>>& guns = phases[MACHINE].bossWeaponUnits;
    transformerCannon = guns[0];
    transformerShockwave = guns[1];
    transformerFlamethrowers = {guns[2], guns[3]};
    transformerShockwave->shootingHandler->ToggleShooting(false, false);
    ToggleFlamethrowers(false);
}

// Expects a WeakSpot on the entity, since the dodge is bound to it. Fields that the return leaves
// out keep their defaults, so a sister starts unprotected, with speed 0 and her death not yet
// triggered.
Boss_Twins::Sister Boss_Twins::MakeSister(SceneObject& entity, engine::Animator& animator, float dodgeReach) {
    WeakSpot* spot = WeakSpotOfPart(entity);
    auto* dodge = SceneObject::Make("DodgeAbility", &entity)->Add<DodgeAbility>();
    dodge->Intitialize(*spot, *timeRef, 0, false);
    dodge->colliderHandler->ResizeAllColliders(dodgeReach, false);
    return {.entity = &entity, .spot = spot, .dodge = dodge, .animator = &animator};
}

// ---- in the fight

void Boss_Twins::Spawn(ALTITUDE* spawnAltitude) {
    Boss::Spawn(spawnAltitude);
    devilEntity->SetAngles({0, 0, devilSpawnRotation});
    angelEntity->SetAngles({0, 0, angelSpawnRotation});
    transformerEntity->SetAngles({0, 0, transformerSpawnRotation});
    const Vec2 area = BattleArea::Instance()->battleAreaExtendedBounds.extents;
    // Positions are fractions of the extended bounds, multiplied for each axis. With extents of
    // (40, 25), the default (1, 1) puts the devil at (40, 25) and (-1, 1) puts the angel at (-40,
    // 25), at opposite ends of the same edge.
    devilEntity->SetLocalPosition(Vec3(devilSpawnPosition * area, 0));
    angelEntity->SetLocalPosition(Vec3(angelSpawnPosition * area, 0));
    // For a sister, running out of health is a fall and not yet the end: her guns stop and her
    // weak spot closes, but the devil can be brought back. The end comes with TriggerDeath.
    devil.Health().OnDeath.Add(this, &Boss_Twins::TriggerDevilTwinSeverelyDamaged);
    angel.Health().OnDeath.Add(this, &Boss_Twins::TriggerAngelTwinSeverelyDamaged);
}

void Boss_Twins::CreateBossBar() {
    Boss::CreateBossBar();
    if (!bossIndicator) return;
    bossIndicator->SetupMultiBar(MultiBarOrientation::LEFT, angelBarSprite.Get(), "angelBar", {angelTwin->healthHandler});
    bossIndicator->SetupMultiBar(MultiBarOrientation::RIGHT, devilBarSprite.Get(), "devilBar", {devilTwin->healthHandler});
    bossIndicator->UseMultiBars();
}

void Boss_Twins::Tick() {
    Boss::Tick();
    if (currentPhaseIndex == LANES) HealAndDodge();
}

void Boss_Twins::OnDeactivated() {
    for (HeldSound* sound : {&transformerIdleSFX, &auraSFX, &electroSFX, &blackHoleSFX}) sound->StopNow();
    Boss::OnDeactivated();
}

// Ends the first phase by damage that leaves both sisters alive, and other phases like those of any boss.
void Boss_Twins::EndCurrentPhase() {
    if (currentPhaseIndex != LANES) return Boss::EndCurrentPhase();
    // Each sister answers for half of the threshold. With a threshold of 600, `share` is 300: a
    // sister with 1000 points takes min(301, 999) = 301, and one with 299.5 takes min(301, 298.5)
    // = 298.5 and keeps 1. One with 250 is below 299 and takes nothing. Two full shares come to
    // 602, just over the threshold.
    const float share = P1HpThreshold() / 2;
    for (const Sister* sister : Sisters())
        if (HealthHandler& health = sister->Health(); health.hp >= share - 1) health.ForcedDamage(std::min(share + 1, health.hp - 1), false);
}

SceneObject* Boss_Twins::SpeakerPoint(CharacterIdentity speaker) const {
    if (transformerEntity->IsActive()) return transformerEntity.Get();
    return speaker == CharacterIdentity::BOSS_AXIS_TWINS_ONE ? angelEntity.Get() : devilEntity.Get();
}

// ---- in every phase

HealthHandler& Boss_Twins::Sister::Health() const { return *spot->healthHandler; }

// Health alone decides, so a devil whose health is restored by ReviveDevilTime counts as living
// again at once.
bool Boss_Twins::Sister::Lives() const { return Health().hp > 0; }

void Boss_Twins::Sister::Protect(bool protect) {
    // The hold lasts as long as `protection` keeps the block, and assigning an empty Block gives
    // it up. On a second call with true, the new hold is taken before the old one is replaced.
    protection = protect ? spot->Hold(Freedom::BE_HURT) : engine::Block();
}

float Boss_Twins::Approach(SceneObject& part, Vec2 place, float speed) const {
    // Speed is in units a second. The way left is measured after the step: from 5 units away, at
    // speed 4 and in a frame of 0.5 seconds, the part moves 2 and 3 is returned. Phase3 waits for
    // this value to come down to 0.01.
    const Vec2 next = engine::MoveTowards(Vec2(part.Position()), place, speed * DeltaTime());
    part.SetPosition(Vec3(next, 0));
    return glm::distance(next, place);
}

void Boss_Twins::Attach(const Effect& effect, SceneObject* part) {
    effect->object->SetParent(part, engine::KeepLocal);
    effect->object->SetLocalPosition(Vec3(0));
}

HeldSound Boss_Twins::PlayAt(const Ref<SceneObject>& part, SoundFxLabel label) { return Sounds::Play(label, {.source = part}); }

} // namespace Vask
