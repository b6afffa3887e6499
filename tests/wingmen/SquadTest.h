/*
 * Turns the state of an aircraft into one text, so that a test can take it before and after a
 * hindrance or a curse and compare two strings; the labels then show in a failure what has
 * changed. The other helpers lay a curse, read the score and bring a dead pilot back. They need a
 * battle that is already open, and Curse and BringBack let it run on.
 */
#pragma once

#include "core/types/SkillTypes.h"
#include "engine/draw/Renderer.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "save/statistics/RunStatisticsManager.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/Pilot.h"
#include "support/game/BattleTest.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"

/// Tests that do something to a pilot and look whether it is undone.
class SquadTest : public BattleTest {
protected:
    /// Describes everything that a hindrance or a curse changes.
    static std::string Condition(const Vask::Wingman& plane) {
        // Whole hundredths keep small rounding errors from counting as a change: 0.99999 and 1
        // both give 100.
        const auto round = [](float value) { return int(std::lround(value * 100)); };
        const Vask::HealthHandler& health = *plane.healthHandler;
        const Vask::ShootingHandler& guns = *plane.shootingHandler;
        const Vask::MotionHandler& motion = *plane.motionHandler;
        // There must be at least one collider; only the first one goes into the text.
        const Vask::Collider& body = *plane.colliderHandler->Colliders.front();
        std::string weapons;
        // One character for each weapon: '.' for an empty entry, '+' for an active weapon and '-'
        // for an inactive one, so "+-+" means that the middle one is off.
        for (const auto& slot : plane.weaponHandler->weaponSlots)
            for (const auto& weapon : slot->weapons) weapons += !weapon ? '.' : weapon->isActive() ? '+' : '-';
        // Only the number of visible renderers is compared, not which ones they are.
        const auto shown = std::ranges::count_if(plane.baseRenderer, [](const auto& entry) { return entry.renderer && entry.renderer->IsOn(); });
        // Trigger and motion are told apart by class name, so another object of the same class
        // counts as unchanged.
        return engine::ToText(
            "health ", round(health.currentMaxHp), " +", round(health.currentBonusHP), " -", round(health.currentMalusHP),
            "\nimmortal ", health.isImmortal(), plane.m_Immunities.m_FactionImmunity, "\nhealing blocked ", health.healingBlocked,
            "\nrate ", round(guns.shootingRateModifier), "\ndamage ", round(guns.damageModifier), "\naccuracy ", round(guns.shootingAccuracy),
            "\nguns ", guns.IsShootingBlocked(), guns.isBlockedFromExternal(), guns.blockTurretShooting(), guns.projectileModifications.IsEmpty(), weapons,
            "\ntrigger ", typeid(*guns.GetCurrentBehaviour()).name(), "\npower-ups ", plane.weaponHandler->w_Timer_Speed,
            "\nspeed ", round(motion.GetSpeed()), " ", round(motion.accelerationModifier),
            "\nmotion ", motion.useBaseMotion(), typeid(*motion.GetCurrentBaseMotion()).name(),
            "\ndodge ", plane.dodgeAbility->IsOn(), plane.dodgeAbility->MayDodge(), round(plane.dodgeAbility->dodgingChance),
            "\nskills blocked ", plane.pilotClass->skillsBlocked(), "\nside ", plane.faction, "\nbody ", body.colliderType, plane.colliderHandler->MayBeTouched(),
            "\nshown ", plane.isVisible, shown);
    }

    // Uses the pilot's own debuff handler, without a source unless `by` is given. Two frames pass
    // so that callers can look at the result at once.
    void Curse(Vask::Wingman& plane, int points, Vask::Aircraft* by = nullptr) {
        Vask::DebuffData touch;
        touch.debuffType = Vask::DebuffEffectType::GHOST;
        touch.duration = 10;
        touch.ghostValue = points;
        touch.stackable = true;
        plane.debuffHandler->ApplyDebuff(touch, engine::Vec2(0), by, engine::Vec3(0), false);
        Step(2);
    }

    int Score() const { return Game()->runStatisticsManager->GetValue(Vask::RunStatisticsValues::Score); }

    /// Brings the pilot back, and steps until the aircraft has stopped blinking. A player needs an extra life.
    void BringBack(Vask::Wingman& plane) {
        // Only a wingman is called by an event; the return of a player is left to the game.
        if (!plane.isPlayer) RunEvent(engine::ToText("EventData_WingmanSpawn: {wingmanID: ", int(plane.wingmanName), ", spawnPositionID: -1}"));
        StepUntil([&] { return !plane.alreadyDeadOrGone; }, 10);
        StepSeconds(5);
    }
};
