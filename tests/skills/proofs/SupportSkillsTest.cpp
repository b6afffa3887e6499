#include "skills/SkillProof.h"

#include "flow/game/GameController.h"
#include "skills/tools/ParkedRing.h"
#include "units/pools/ActiveBattleParticipants.h"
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

} // namespace
