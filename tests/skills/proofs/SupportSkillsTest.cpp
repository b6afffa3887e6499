#include "skills/SkillProof.h"

#include "core/types/SkillLabel.h"
#include "database/units/AircraftData.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "flow/loading/LevelLoadingHelper.h"
#include "hud/labels/DisplayInfoLabel.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "missions/Mission.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/ParkedRing.h"
#include "story/text/Language.h"
#include "tools/flight/SkillBarrage.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/guns/Weapon.h"
#include "weapons/guns/WeaponHandler.h"
#include "weapons/guns/WeaponSlot.h"
#include "weapons/pool/ProjectilePool.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

using namespace Vask;

namespace {

class SupportSkills : public SkillProof {
protected:
    void Fire() { EXPECT_TRUE(skill->Trigger(false)); }
    std::function<void()> WithComradeHurt() {
        return [this] {
            comrade->healthHandler->hp = 10;
            Fire();
        };
    }
    static bool IsInPicture(std::string_view name) {
        return std::ranges::any_of(SkillObjectParent()->GetAllInChildren<Aircraft>(engine::WithInactive), [&](const Aircraft* aircraft) {
            return aircraft->object->IsActive() && aircraft->object->name.Text() == name &&
                   BattleArea::Instance()->IsInsideBattleArea(aircraft->object->Position());
        });
    }
    bool AimsAtNoPilot() const { return !WingmanManager::Instance()->GetFirstPlayerTarget()->target.As<Wingman>(); }
    static bool RocketsFly() {
        return std::ranges::any_of(ProjectilePool::Instance()->projectilesInUse(), [](const auto& shot) { return shot->object->name.Text().starts_with("ROCKET_Skill"); });
    }
};

TEST_F(SupportSkills, AreProved) {
    const auto isMended = [&] { return comrade->healthHandler->hp > 25; };
    const SkillRow rows[] = {
        {SkillLabel::REPAIR_ALL, isMended, WithComradeHurt()},
        {SkillLabel::BLOOD_DRONE, isMended, WithComradeHurt()},
        {SkillLabel::SACRIFICE, [&] { return owner->healthHandler->hp == 1 && !IsHurt(comrade) && Gain("immortal", comrade) > 0; }, WithComradeHurt(), 11},
        {SkillLabel::RAISE_DEAD, [&] { return !comrade->alreadyDeadOrGone; }, [&] { Kill(comrade), Fire(); }, 3},
        {SkillLabel::RAGE, [&] { return Gain("damage", comrade) > 0; }, {}, 12},
        {SkillLabel::ROCKET_SHOTS, RocketsFly, [&] { Fire(), HoldFire(), StepSeconds(1); }, 4},
        {SkillLabel::SUPPLY_REQUEST, [&] { return IsInPicture("Freighter"); }},
        {SkillLabel::DECOY, [&] { return AimsAtNoPilot(); }},
        {SkillLabel::AURA_DAMAGE, [&] { return Gain("damage", comrade) > 0; }},
        {SkillLabel::ARMY_CALL, [&] { return IsHurt(bigFoe); }},
        {SkillLabel::PUPPETEER, [&] { return smallFoe->alreadyDeadOrGone ? bigFoe->faction == FACTION::PLAYER : smallFoe->faction == FACTION::PLAYER; }},
    };
    for (const SkillRow& row : rows) Prove(row);
}

TEST_F(SupportSkills, APuppetThatIsShotDownIsItsMastersKillAndNoGiantBecomesOne) {
    OpenWith("puppeteer", {.side = CampaignFaction::AXIS, .record = R"(
missionDataContainer: {MissionData_War: {specificTarget: false, killsRequiredEasy: 1, killsRequired: 1, killsRequiredHard: 1}})"});
    skill = PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::PUPPETEER);
    const Aircraft* giant = SpawnTarget("Hive_Allies", {0, 1});
    EXPECT_FALSE(skill->Trigger(false));
    Aircraft* puppet = SpawnTarget("Dart_Allies", {0, 4});
    Fire();
    EXPECT_EQ(giant->faction, FACTION::ALLIES);
    EXPECT_EQ(puppet->faction, FACTION::PLAYER);
    EXPECT_EQ(Mission::Current()->state, MissionState::Active);
    puppet->healthHandler->DealDamage(1000, nullptr, false);
    StepSeconds(1);
    EXPECT_EQ(Mission::Current()->state, MissionState::Succeeded);
}

TEST_F(SupportSkills, WhoeverAimsGoesForTheDecoysUntilTheyAreGone) {
    OpenWith("decoy");
    skill = PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::DECOY);
    const Ref<Weapon> gun = Spawn("Rotor", {0, 3})->weaponHandler->weaponSlots.front()->weapons.front();
    const auto isAfterPilot = [&] { return gun->currentTarget && gun->currentTarget->Get<Wingman>(); };
    const auto isAfterDecoy = [&] { return gun->currentTarget && gun->currentTarget->Get<SimpleCollidingObject>(); };
    StepUntil(isAfterPilot);
    Fire();
    StepSeconds(0.1f);
    EXPECT_TRUE(isAfterDecoy());
    StepUntil([&] { return !skill->isActive; });
    StepSeconds(0.1f);
    EXPECT_TRUE(isAfterPilot());
}

TEST_F(SupportSkills, ARefusalIsSaidAtEveryPress) {
    const auto countOf = [](const char* words) {
        return std::ranges::count_if(engine::FindAllAnywhere<DisplayInfoLabel>(engine::ActiveOnly), [&](const DisplayInfoLabel* label) {
            return label->textLabel && label->textLabel->text == Language::Get(words);
        });
    };
    for (const auto& [name, words] : {std::pair("repair_all", "T_SKILL_BLOCKED_REPAIRALL"), {"raise_dead", "T_SKILL_BLOCKED_RAISEDEAD"}}) {
        SCOPED_TRACE(name);
        OpenWith(name);
        StepSeconds(1);
        for (const int press : {1, 2}) {
            EXPECT_FALSE(PlayerPlane()->pilotClass->SelectedActiveSkill()->Trigger(false));
            EXPECT_EQ(countOf(words), press);
            StepSeconds(0.1f);
        }
    }
}

TEST_F(SupportSkills, ARaisedPlayerFliesAgainAtNoCostOfLives) {
    for (const int lives : {0, 2})
        for (const int fallen : {0, 1}) {
            SCOPED_TRACE(engine::ToText("player ", fallen, " with ", lives, " lives"));
            OpenWith("dorran=raise_dead,harlan=raise_dead", {.players = 2, .wingmen = 2});
            StepSeconds(2);
            Game()->availablePlayerExtraLives = lives;
            Kill(PlayerPlane(fallen));
            StepSeconds(lives > 0 ? 0.5f : 4);          // before the next life would come by itself
            EXPECT_TRUE(PlayerPlane(1 - fallen)->pilotClass->GetSpecificSkill(SkillLabel::RAISE_DEAD)->Trigger(false));
            StepSeconds(6);

            const PlayerAircraft& raised = *PlayerPlane(fallen);
            EXPECT_FALSE(raised.alreadyDeadOrGone || IsHurt(&raised) || raised.healthHandler->isImmortal());
            EXPECT_EQ(raised.state, WingmanState::ACTIVE);
            EXPECT_EQ(Game()->availablePlayerExtraLives, lives);
            EXPECT_EQ(Game()->availablePlayerLives, 2);
            EXPECT_EQ(Game()->activeBattleParticipants->activePlayers.size(), 2u);
            EXPECT_TRUE(WingmanManager::Instance()->deadWingmanAircrafts.empty());
            EXPECT_FALSE(Game()->levelExecutionManager->GetExecutionIsBlocked());
            Steer({0, 2});
            StepSeconds(4);
            EXPECT_NEAR(raised.object->Position().y, 2, 0.8f);
        }
}

TEST_F(SupportSkills, EveryAircraftChangesToRocketsWhileItFiresAndBackAgain) {
    Open();
    std::vector<std::string> names;
    for (const AircraftData* record : Database::FindItems<AircraftData>())
        if (record && !record->selectableAsPlayerCampaignList.empty()) names.push_back(record->DBItemName);
    for (const std::string& name : names) {
        SCOPED_TRACE(name);
        OpenWith("rocket_shots", {.prepare = [&] { LevelLoadingHelper::Instance()->playerPreviewAircraft = &Record<AircraftData>(name); }});
        HoldFire();
        StepSeconds(1.5f);
        skill = PlayerPlane()->pilotClass->GetSpecificSkill(SkillLabel::ROCKET_SHOTS);
        Fire();
        EXPECT_LT(StepUntil(RocketsFly), 1);
        EXPECT_GT(VibrationManager::GetValue(0).LeftValue.LowAmplitude, 0);
        StepUntil([&] { return !skill->isActive && !RocketsFly(); });
        bigFoe = SpawnTarget("Bomber", Vec2(PlayerPlane()->object->Position()) + Vec2(0, 2.5f));
        EXPECT_LT(StepUntil([&] { return IsHurt(bigFoe); }), 2);
        HoldFire(false);
    }
}

TEST_F(SupportSkills, FourPlayersFireEverything) {
    for (const char* level : {"LEVEL_PARADE_SKILLS", "LEVEL_PARADE_SKILLS_AXIS"}) {
        OpenWith("all", {.level = level, .players = 4});
        SceneObject::Make("Barrage")->Add<SkillBarrage>()->pause = 3;
        HoldFire();
        StepUntil(GameState::LEVEL_SUCCESS, 120);
    }
}

} // namespace
