#include "skills/SkillProof.h"

#include "core/types/SkillLabel.h"
#include "flow/game/GameController.h"

using namespace Vask;

namespace {

class StealthAndRay : public SkillProof {};

TEST_F(StealthAndRay, AreProved) {
    const SkillRow rows[] = {
        {SkillLabel::STEALTH, [&] { return !Game()->IsShootingForRestAllowed(); }},
        {SkillLabel::ENERGY_RAY, [&] { return IsHurt(bigFoe) && bigFoe->healthHandler->damageAmplifier > 1; }},
    };
    for (const SkillRow& row : rows) Prove(row);
}

} // namespace
