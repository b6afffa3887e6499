/*
 * Gives the ghost its debuff data when it is pooled and, on GiveMeYourSoul, sends a soul effect
 * from the ghost to a shepherd, who is healed when the flight ends.
 */
#include "units/special/GhostPlane.h"

#include "core/constants/GeneralIngame.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillTypes.h"
#include "flow/game/GameController.h"
#include "units/contacts/ColliderHandler.h"
#include "units/special/Shepherd.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(GhostPlane, Aircraft)

void GhostPlane::PoolingSetup(const std::string& recordID) {
    Aircraft::PoolingSetup(recordID);
    Initialize();
    // Replaces any debuff data the handler already had, so the template's own values do not
    // survive.
    DebuffData& ghostData = colliderHandler->elementalDebuffData.emplace();
    ghostData.debuffType = DebuffEffectType::GHOST;
    ghostData.duration = 10;
    ghostData.ghostValue = GameConstants::GeneralIngame::GHOST_DEBUFF_COLLISION_VALUE;
    ghostData.stackable = true;
}

void GhostPlane::GiveMeYourSoul(Shepherd& souleater) {
    Ref effects = EffectsPool::Instance();
    Ref game = GameController::Instance();
    if (!effects || !game) return;
    const auto soul = effects->Get(FXPoolDict::GhostSoul, this, RelativeHeight::UNDER, souleater.object, false, RelativeHeight::UNDER);
    if (!soul) return;
    soul->effectObject->SetPosition(object->Position());
    // The routine runs on the game controller and is static, so it does not depend on the ghost
    // staying active.
    game->Start(SendSoul(soul, &souleater, timeRef));
}

Routine GhostPlane::SendSoul(Ref<EffectPoolItem> freedSoul, Ref<Shepherd> souleater, const VaskTimeInformation* clock) {
    constexpr float arrived = 0.1f;             // squared distance to the shepherd
    const auto isHungry = [&] { return souleater && !souleater->alreadyDeadOrGone; };
    co_await Seconds(1);
    // The wait sits in the loop's step, so the `continue` during a pause still gives up the frame.
    for (float speed = 0; isHungry() && freedSoul && freedSoul->effectObject; co_await NextFrame()) {
        const Vec3 away = freedSoul->effectObject->LocalPosition();
        if (glm::dot(away, away) <= arrived) break;
        if (VaskTime::isPaused) continue;
        speed += clock->deltaTime * SOUL_ACCELERATION;
        // `away` is the offset from the shepherd, shrunk by this frame's step. At speed 1 and a
        // frame of 0.1, a distance of 2 becomes 1.9. The lower bound of 0 keeps a long step from
        // overshooting.
        freedSoul->effectObject->SetLocalPosition(away * std::max(0.0f, 1 - speed * clock->deltaTime / glm::length(away)));
    }
    Ref effects = EffectsPool::Instance();
    Ref game = GameController::Instance();
    if (effects && game && game->currentGameState() != GameState::INBETWEEN_LEVEL) effects->BackToPool(freedSoul, true);
    // A shepherd who died or left during the flight is not healed.
    if (isHungry()) souleater->HealMe();
}

} // namespace Vask
