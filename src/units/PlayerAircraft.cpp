/*
 * Moves a player's aircraft out of view and brings it back into play when it is revived.
 */
#include "units/PlayerAircraft.h"

#include "core/GameController.h"
#include "engine/object/Fields.h"
#include "units/ColliderHandler.h"

namespace Vask {

FIELDS(PlayerAircraft, Wingman)

static constexpr float outOfView = -666;

void PlayerAircraft::ExplosionEffectPlayer() {}

void PlayerAircraft::SendHimToHell() { object->SetPosition({object->Position().x, outOfView, object->Position().z}); }

void PlayerAircraft::OnReviveAircraft() {
    alreadyDeadOrGone = false;
    state = WingmanState::ACTIVE;
    // Back to the parent's origin, which also undoes the shift of SendHimToHell.
    object->SetLocalPosition(Vec3(0));
    colliderHandler->EnableAllColliders(false);
    Ref game = GameController::Instance();
    game->SetWingmanIsDying(false);
    game->SignalPlayerRespawn(this);
    // Told last, when the aircraft is active, in place and touchable again.
    onSubtractLife(true);
}

} // namespace Vask
