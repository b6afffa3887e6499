/*
 * Checks guns inside a running game, where the level, the pools, the effects and the sound take
 * part. Tests open a game, take a gun from a player's or an enemy's slot, and step until the
 * moment they are about. What they look at is state that outlives a single shot: the name under
 * which a gun fetches its shots, the sorting of a reused flash, a beam's charge and the pool's
 * complaint about missing shots.
 */
#include "database/units/WeaponData.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Sound.h"
#include "engine/sound/SoundBank.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/Shooter.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

using namespace Vask;

namespace {

class WeaponsInBattleTest : public BattleTest {};

TEST_F(WeaponsInBattleTest, AWeaponNamesItsShotsUnlessASkillHasDoneSo) {
    Open();
    Weapon& gun = *PlayerPlane()->weaponHandler->weaponSlots[0]->weapons[0];
    WeaponData* own = gun.weaponData.Get();
    gun.Shoot(true);
    EXPECT_EQ(gun.m_ProjectileName, "SHOT_Bullet");
    Game()->Start(ProjectilePool::Instance()->GenerateNewPoolObjectAsync(&Record<ProjectileData>("Orb"), 10, false, false));
    gun.UpdateWeaponValues(1, 1, &Record<WeaponData>("AimedOrb"));
    gun.Shoot(true);
    EXPECT_EQ(gun.m_ProjectileName, "SHOT_Orb");
    // Stands for a skill that has named the shots. Going back to the first record would otherwise
    // bring back SHOT_Bullet, so the unchanged name shows that a foreign one is left alone.
    gun.m_ProjectileName = "SHOT_Rocket";
    gun.UpdateWeaponValues(1, 1, own);
    EXPECT_EQ(gun.m_ProjectileName, "SHOT_Rocket");
}

// A muzzle flash from the pool may still be sorted for a gun on the ground that has used it before. Each shot must sort it anew.
TEST_F(WeaponsInBattleTest, AGunFlashesOverItsAircraft) {
    Open();
    Weapon* own = PlayerPlane()->weaponHandler->weaponSlots[0]->weapons[0].Get();
    Weapon* ofSkill = Shooter::MakeFor(*PlayerPlane(), own->weaponData->DBItemID)->weapon.Get();
    for (Weapon* gun : {own, ofSkill}) {
        const EffectPoolItemRef flash = EffectsPool::Instance()->Get(gun->weaponData->muzzleFX, nullptr, false);
        // Spoils the sorting on purpose and hands the flash back, so that the next shot picks up
        // one sorted for the ground.
        LayerManager::SetSortingLayer(flash.Get(), SortingLayers::MAP, RelativeSorting::MIDDLE, false);
        EffectsPool::Instance()->BackToPool(flash, false);

        gun->Shoot(true);
        // Proves that the shot took this very flash; the checks below would say nothing about
        // another one.
        ASSERT_FALSE(flash->itemInPool);
        const engine::Renderer& hull = *PlayerPlane()->baseRenderer.First().renderer;
        EXPECT_EQ(flash->effectParticleSystems[0]->SortingLayerName(), hull.SortingLayerName());
        EXPECT_GT(flash->effectParticleSystems[0]->sortingOrder, hull.sortingOrder);
    }
}

TEST_F(WeaponsInBattleTest, EvenTheFirstBeamIsHeardComing) {
    Open({.timeline = "- {wave: Lance, way: StandOff, facing: ANGLE, facingAngle: 270}"});
    StepUntil([&] { return !Enemies().empty(); });
    StepSeconds(1);         // until the sounds of the level's set-up are over
    const Weapon& beam = *Enemies().front()->weaponHandler->weaponSlots[0]->WeaponAt(0);
    bool isHeard = false;
    // The sound may be over before the burst starts, so what was heard in an earlier frame is kept
    // while stepping. Looking just once at the end could miss it.
    StepUntil([&] {
        isHeard |= std::ranges::any_of(engine::Sound::Playing(), [](const engine::PlayedSound& sound) {
            return sound.IsPlaying() && sound.Group()->Name() == "BossPrewarm";
        });
        return beam.burstStarted;
    });
    EXPECT_TRUE(isHeard);

    // Waits for a later charge, after the first beam has ended, and forbids firing in the middle
    // of it.
    StepUntil([&] { return !beam.burstStarted && beam.IsPrewarmActive; });
    const auto held = Game()->Hold(Side::REST, Freedom::FIRE);
    StepSeconds(2);
    EXPECT_TRUE(beam.IsPrewarmActive && !beam.burstStarted) << "a charge waits in sight";
}

TEST_F(WeaponsInBattleTest, WhatIsMadeInTheFirstBlockIsNoShortage) {
    // Both blocks have an element at index 1 that follows a delay, which gives the test a moment
    // to stop at in either.
    Open({.timeline = R"(
        - elements: [{EventData_LevelStart: {eventDuration: 0.1}, delay: 1}, {EventData_PlayerSpawn: {}, delay: 1}, EventData_ShowHUD: {}]
        - elements: [{EventData_ShowHUD: {}, delay: 1}, {EventData_ShowHUD: {}, delay: 1}, EventData_ShowHUD: {}])",
          .takeOff = false});
    const LevelExecutionManager& timeline = *Game()->levelExecutionManager;
    const auto makeMoreAt = [&](int block, int element) {
        StepUntil([&] { return timeline.GetCurrentBlockIndex() == block && timeline.GetCurrentElementIndex() == element; });
        ProjectilePool::Instance()->GenerateNewPoolObject(Record<ProjectileData>("Orb"), 1, true);
    };
    // The same request is made twice. In the first block it must leave the log without errors; in
    // the second it has to be reported.
    makeMoreAt(0, 1);
    EXPECT_EQ(log.Count(engine::LogLevel::Error), 0);
    makeMoreAt(1, 1);
    ExpectError("Needs More");
}

} // namespace
