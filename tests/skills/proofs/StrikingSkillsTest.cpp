#include "skills/SkillProof.h"

#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "engine/draw/Camera.h"
#include "flow/game/GameController.h"
#include "level/timeline/LevelExecutionManager.h"
#include "motion/formations/FormationManager.h"
#include "motion/formations/SubFormation.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/PilotSystem.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/ground/GroundUnit.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/WingmanManager.h"
#include "world/background/LevelBackgroundLooper.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/Volcano.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

using namespace Vask;

namespace {

class StrikingSkills : public SkillProof {
protected:
    static bool Has(const Aircraft* aircraft, DebuffEffectType debuff) { return aircraft->debuffHandler->CheckForDebuff(debuff); }
    static Vec2 PlaceOf(const Component* unit) { return Vec2(unit->object->Position()); }
    bool IsTimelineHeld() const { return Game()->levelExecutionManager->GetExecutionIsBlocked(); }

    /// Returns the objects of this name that skills have brought into play.
    static std::vector<SimpleCollidingObject*> InPlay(std::string_view name) {
        std::vector<SimpleCollidingObject*> found;
        for (SimpleCollidingObject* one : engine::FindAllAnywhere<SimpleCollidingObject>(engine::WithInactive))
            if (!one->IsDead() && one->object->name.Text().starts_with(name)) found.push_back(one);
        return found;
    }
    /// Moves the big foe to the first object of this name in sight, and returns whether the foe is hurt.
    bool Hurts(std::string_view name) {
        for (const SimpleCollidingObject* one : InPlay(name)) {
            if (!BattleArea::Instance()->IsInsideBattleArea(one->object->Position())) continue;
            if (!IsHurt(bigFoe)) bigFoe->object->SetPosition(one->object->Position());
            break;
        }
        return IsHurt(bigFoe);
    }

    /// Returns whether the camera moves from this frame to the next.
    bool CameraShakes() {
        const SceneObject* camera = CameraSystem::Instance()->gameCamera->object;
        const Vec3 before = camera->Position();
        Step();
        return camera->Position() != before;
    }

    /// Opens a battle with the player alone, who has one skill.
    void OpenAlone(SkillLabel label, BattlePlan plan = {}) {
        OpenWith(engine::ToText(label), plan);
        owner = PlayerPlane();
        skill = owner->pilotClass->GetSpecificSkill(label);
        StepSeconds(2);
    }
    /// Opens a battle over the parade's map. Scrolls up the map until the y of its camera is `height`, and stops there.
    void OpenOverMap(SkillLabel label, float height) {
        OpenAlone(label, {.level = "LEVEL_PARADE", .timeline = "- {EventData_ShowHUD: {}, delay: 600}", .record = "{scrollSpeed: 0}"});
        RunEvent("EventData_BackgroundSpawn: {usedState: SELECTED, spawnFaction: AXIS, activationCount: 9, inRandomCount: 9}");
        for (; LevelBackgroundLooper::Instance()->backgroundCamera->object->Position().y < height; Step())
            CameraSystem::Instance()->currentBackgroundPosition.y += 0.5f;
    }
    GroundUnit* OpenOverBoat(SkillLabel label) {
        OpenOverMap(label, 52);
        const auto& units = Game()->activeBattleParticipants->activeGroundUnits;
        StepUntil([&] { return !units.empty(); });
        units.back()->healthHandler->SetHP(5000, 5000);
        return units.back().Get();
    }
    /// Spawns an enemy with 5000 hit points. A Bomber has three colliders, but each strike may hurt it only once.
    Aircraft* Sturdy(Vec2 place, std::string_view record = "Dart") {
        Aircraft* foe = SpawnTarget(record, place);
        foe->healthHandler->SetHP(5000, 5000);
        return foe;
    }
};

TEST_F(StrikingSkills, AreProved) {
    using enum SkillLabel;
    const auto withFoeNear = [&] {
        bigFoe->subFormation->object->SetPosition(owner->object->Position() + Vec3(0, 2.7f, 0));
        EXPECT_TRUE(skill->Trigger(false));
    };
    const SkillRow rows[] = {
        {ICE_WAVE, [&] { return Has(bigFoe, DebuffEffectType::FREEZE) && IsTimelineHeld(); }, {}, 6},
        {REFLECTING_ICE_SHIELD, [&] { return !InPlay("Ice Shield").empty(); }},
        {EARTHQUAKE, [&] { return CameraShakes(); }, {}, 14},
        {METEOR_RAIN, [&] { return Hurts("Meteor"); }, {}, 5},
        {HELL_RING, [&] { return Has(bigFoe, DebuffEffectType::FIRE) && owner->m_Immunities.m_FireResistance == 100; }, withFoeNear},
        {LIFE_DRAIN, [&] { return IsHurt(bigFoe); }, withFoeNear},
        {ELECTRO_BOMB, [&] { return Has(bigFoe, DebuffEffectType::ELECTRO) && Gain("time scale") < 0; }, {}, 4},
        {SHOCK_GRENADE, [&] { return bigFoe->healthHandler->damageAmplifier > 1; }, {}, 2},
        {AIRBOMB, [&] { return IsHurt(bigFoe) && Gain("friends may fire") < 0; }, {}, 6},
        {AIRMINES, [&] { return InPlay("Airmine_Allies").size() > 1; }},
        {TORNADO, [&] { return bigFoe->faction == FACTION::ATTACK_ALL && IsHurt(bigFoe); }, withFoeNear, 2},
        {THUNDERSTORM, [&] { return Hurts("ThunderStormCloud_Damage"); }, {}, 14},
    };
    for (const SkillRow& row : rows) Prove(row);
}

TEST_F(StrikingSkills, HitTheGround) {
    const struct {
        SkillLabel label;
        float timesItsValue;
    } cases[] = {{SkillLabel::EARTHQUAKE, 1}, {SkillLabel::AIRBOMB, 2}, {SkillLabel::ELECTRO_BOMB, 1}, {SkillLabel::LIFE_DRAIN, 0}};
    for (const auto& [label, timesItsValue] : cases) {
        const GroundUnit* boat = OpenOverBoat(label);
        ASSERT_TRUE(skill->Trigger(false)) << engine::NameOf(label);
        StepSeconds(6);
        EXPECT_NEAR(5000 - boat->healthHandler->hp, timesItsValue * skill->abilityValue, 5) << engine::NameOf(label);
    }
    const Ref boat = OpenOverBoat(SkillLabel::TORNADO);
    ASSERT_TRUE(skill->Trigger(false));
    StepUntil([&] { return !boat || boat->healthHandler->IsDead(); }, skill->duration);
}

TEST_F(StrikingSkills, ComputerPilotsShakeTheGroundAlsoUnderNobody) {
    OpenWith("cedric=earthquake", {.level = "LEVEL_AXIS_01_03", .timeline = "- {EventData_ShowHUD: {}, delay: 600}"});
    SpawnTarget("Dart", {0, 3});
    StepSeconds(1);
    EXPECT_TRUE(PilotSystem::Instance()->SkillAutoTriggerValueCheck(SkillLabel::EARTHQUAKE));
}

TEST_F(StrikingSkills, TheQuakeWakesAVolcanoAndLetsItSleepAgain) {
    OpenOverMap(SkillLabel::EARTHQUAKE, 40);
    const Volcano& volcano = *Game()->levelBackgroundManager->volcanoObjects.at(0);
    // The flame sweeps round the crater, so it hits a foe beside the volcano.
    const Aircraft* foe = Sturdy(Vec2(LevelBackgroundLooper::PlaceInBattle(volcano.offsetTransform->Position())) + Vec2(-5, 0));
    ASSERT_TRUE(skill->Trigger(false));
    StepUntil([&] { return IsHurt(foe); }, 8);
    owner->pilotClass->SetCooldownTimer(0);
    EXPECT_FALSE(skill->Trigger(false));
    StepUntil([&] { return !volcano.spritesTransform->IsActive(); }, 16);
    EXPECT_TRUE(skill->Trigger(false));
}

TEST_F(StrikingSkills, TheMirrorSendsShotsBackAsOurs) {
    OpenAlone(SkillLabel::REFLECTING_ICE_SHIELD);
    Aircraft* gunner = Spawn("Dart", PlaceOf(owner) + Vec2(0, 5));
    gunner->healthHandler->SetHP(5000, 5000);
    ASSERT_TRUE(skill->Trigger(false));
    StepUntil([&] { return IsHurt(gunner); }, 11);
    EXPECT_FALSE(IsHurt(owner));
}

TEST_F(StrikingSkills, TheDrainBitesEachOnceAndHealsByAsMuch) {
    OpenAlone(SkillLabel::LIFE_DRAIN);
    const Vec2 place = PlaceOf(owner);
    const Aircraft *left = Sturdy(place + Vec2(-2, 2)), *right = Sturdy(place + Vec2(2, 2)), *far = Sturdy(place + Vec2(7, 3));
    owner->healthHandler->SetHP(100, 1000);
    StepSeconds(0.5f);
    ASSERT_TRUE(skill->Trigger(false));
    StepSeconds(2);
    EXPECT_EQ(left->healthHandler->hp, 5000 - skill->abilityValue);
    EXPECT_EQ(right->healthHandler->hp, 5000 - skill->abilityValue);
    EXPECT_FALSE(IsHurt(far));
    EXPECT_NEAR(owner->healthHandler->hp, 100 + 2 * skill->abilityValue, 1);
}

TEST_F(StrikingSkills, SpareWhoIsNotInThePictureYet) {
    const auto isStruck = [](const Aircraft* foe) { return IsHurt(foe) || foe->healthHandler->damageAmplifier > 1; };
    for (const SkillLabel label : {SkillLabel::AIRBOMB, SkillLabel::ELECTRO_BOMB, SkillLabel::SHOCK_GRENADE}) {
        SCOPED_TRACE(engine::NameOf(label));
        OpenAlone(label, {.isTablet = true});          // whose battle area is wider than the picture
        const float edge = CameraSystem::Instance()->gameCameraBounds.Max().x;
        const Aircraft *there = Sturdy({edge - 0.5f, 2}), *onItsWay = Sturdy({edge + 0.5f, 4}), *longOne = Sturdy({edge + 1, -1});
        SceneObject* tail = SceneObject::Make("Tail", longOne->object);
        tail->SetPosition({edge - 1, -1, 0});
        longOne->colliderHandler->AddAndInitializeSimpleCollider(ColliderType::AIRCRAFT, 0.5f, tail);
        ASSERT_TRUE(skill->Trigger(false));
        StepUntil([&] { return isStruck(there); }, 15);
        EXPECT_TRUE(isStruck(longOne)) << "its tail is in the picture";
        EXPECT_FALSE(isStruck(onItsWay));
    }
}

TEST_F(StrikingSkills, TheElectroBombSparesWhoComesLate) {
    OpenAlone(SkillLabel::ELECTRO_BOMB);
    const Aircraft* early = Sturdy({-3, 3});
    StepSeconds(0.5f);
    ASSERT_TRUE(skill->Trigger(false));
    StepUntil([&] { return Has(early, DebuffEffectType::ELECTRO); });
    const Aircraft* late = Sturdy({3, 3});
    StepUntil([&] { return !IsTimelineHeld(); });
    EXPECT_EQ(early->healthHandler->hp, 5000 - skill->abilityValue);
    EXPECT_FALSE(IsHurt(late));
}

TEST_F(StrikingSkills, WhatFallsFollowsTheSquadToAnotherAltitude) {
    const std::pair<SkillLabel, const char*> cases[] = {{SkillLabel::METEOR_RAIN, "Meteor"}, {SkillLabel::ARMY_CALL, "ArmyBomb"}};
    for (const auto& [label, falling] : cases) {
        SCOPED_TRACE(falling);
        OpenAlone(label);
        ASSERT_TRUE(skill->Trigger(false));
        WingmanManager::Instance()->ChangeAltitude(&ALTITUDE::LOW, 1, true, true);
        const auto isAtItsHeight = [&](const SimpleCollidingObject* one) { return one->altitude == owner->altitude; };
        StepUntil([&] { return std::ranges::any_of(InPlay(falling), isAtItsHeight); }, 6);
    }
}

TEST_F(StrikingSkills, AMineBurstsAmongThoseNearIt) {
    OpenAlone(SkillLabel::AIRMINES);
    ASSERT_TRUE(skill->Trigger(false));
    StepSeconds(0.1f);
    const SimpleCollidingObject* mine = InPlay("Airmine_Allies").at(0);
    mine->object->SetPosition(Vec3(-5, 2, 0));
    const Aircraft *bystander = Sturdy({-3.1f, 2}, "Bomber"), *intruder = Sturdy({5, 2});
    StepSeconds(0.1f);
    EXPECT_FALSE(IsHurt(bystander));
    intruder->subFormation->object->SetPosition(mine->object->Position());
    StepUntil([&] { return mine->IsDead(); }, 1);
    EXPECT_EQ(bystander->healthHandler->hp, 5000 - mine->collisionDamage);
}

TEST_F(StrikingSkills, MinesWaitWhereEnemiesProwlBehindTheSquad) {
    OpenWith("ivra=airmines");
    const std::vector<Aircraft*> darts = SpawnFormation(R"(flightVariantID: Prowl, formation: ["0", "0", "0", "0", "0"])")->GetAircrafts();
    for (Aircraft* dart : darts) dart->shootingHandler->forceBlockShooting = true;
    PlaneOf(WINGMAN_NAME::IVRA_TELFORD)->pilotClass->GetSpecificSkill(SkillLabel::AIRMINES)->Trigger(false);
    StepUntil([&] { return std::ranges::any_of(darts, &Aircraft::IsDead); }, 15);
    for (const Wingman* one : WingmanManager::Instance()->GetGoodGuys(false, false)) EXPECT_FALSE(IsHurt(one)) << "it was rammed";
}

TEST_F(StrikingSkills, TheTornadoGivesBackWhatItCaught) {
    OpenAlone(SkillLabel::TORNADO);
    Aircraft* heavy = Sturdy({3, -1});
    heavy->m_Immunities.m_WindResistance = 50;
    Aircraft* light = SpawnFormation("aircraftDataIDs: [Dart]")->GetAircrafts().at(0);
    light->healthHandler->SetHP(50000, 50000);
    const FACTION side = light->faction;
    const int deathType = light->colForcedDeathTypeToOther;

    ASSERT_TRUE(skill->Trigger(false));
    EXPECT_GE(StepUntil([&] { return IsHurt(heavy); }), 0.99f);
    EXPECT_EQ(heavy->faction, side);
    Kill(heavy);
    StepUntil([&] { return light->faction == FACTION::ATTACK_ALL; }, 8);
    EXPECT_FALSE(light->subFormation->Holds(light));

    skill->Disable();
    EXPECT_EQ(light->faction, side);
    EXPECT_EQ(light->colForcedDeathTypeToOther, deathType);
    EXPECT_FALSE(light->noCollisionWithPlayers);
    StepUntil([&] { return light->alreadyDeadOrGone || light->subFormation->Holds(light); });
}

TEST_F(StrikingSkills, CloudsStrikeOnceASecondHealAndLeaveNoEnemyBehind) {
    OpenAlone(SkillLabel::THUNDERSTORM);
    const Aircraft* foe = Sturdy({0, 2}, "Bomber");     // between the clouds, where none of them reaches it
    owner->healthHandler->SetHP(100, 1000);
    ASSERT_TRUE(skill->Trigger(false));
    StepSeconds(2.6f);
    foe->subFormation->object->SetPosition(InPlay("ThunderStormCloud_Damage").at(0)->object->Position());
    StepSeconds(2.5f);
    EXPECT_EQ(foe->healthHandler->hp, 5000 - 3 * skill->abilityValue);

    KillEnemies();
    const float before = owner->healthHandler->hp;
    Steer(PlaceOf(InPlay("ThunderStormCloud_Heal").at(0)));
    StepUntil([&] { return owner->healthHandler->hp > before + 10; }, 5);
    StepSeconds(10);
    EXPECT_TRUE(Game()->activeBattleParticipants->GetAllPlayerEnemiesOnScreen(true, true).empty());
}

} // namespace
