/*
 * Animates the y scale of a barrel: Begin stores the clock, the direction and the current scale,
 * and Tick blends towards the goal until it sets the state back to INACTIVE.
 */
#include "bosses/common/ExtendGunBarrel.h"

#include "core/time/VaskTime.h"

namespace Vask {

FIELDS(ExtendGunBarrel, Component, barrel, finalExtension, initialExtension, extensionTime)

void ExtendGunBarrel::OnCreate() {
    if (barrel) barrel->SetLocalScale({1, initialExtension, 1});
}

void ExtendGunBarrel::Begin(ExtendState move, const VaskTimeInformation* clock) {
    timeRef = clock;
    extensionTimer = 0;
    startExtension = barrel->LocalScale().y;
    state = move;
}

void ExtendGunBarrel::Tick() {
    if (state == ExtendState::INACTIVE) return;
    extensionTimer += timeRef->deltaTime;
    const bool isThere = extensionTimer >= extensionTime;
    Vec3 scale = barrel->LocalScale();
    // The factor ends at exactly 1, and an extensionTime of 0 never reaches the division.
    scale.y = engine::Lerp(startExtension, state == ExtendState::EXTEND ? finalExtension : initialExtension, isThere ? 1 : extensionTimer / extensionTime);
    barrel->SetLocalScale(scale);
    if (isThere) state = ExtendState::INACTIVE;
}

} // namespace Vask
