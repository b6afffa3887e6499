/*
 * Gives a particle system the outline material of the active battle participants and, as its only
 * sprite, the outline of a wingman's aircraft.
 */
#include "world/layers/OutlineChanger.h"

#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(OutlineChanger, Component)

void OutlineChanger::SetupOutlineSprites(Wingman* myWingman, engine::Renderer* myRenderer) const {
    auto* particles = dynamic_cast<engine::ParticleSystem*>(myRenderer);
    // A renderer that is not a particle system is treated like null.
    if (!particles) particles = object->Get<engine::ParticleSystem>();
    Ref game = GameController::Instance();
    if (!particles || !game || !game->activeBattleParticipants) return;
    const auto& materials = game->activeBattleParticipants->activeOutlineMaterials;
    if (materials.empty()) return;
    // Set before the wingman is looked up, so without one the material still changes and the
    // sprites stay.
    particles->material = materials.front();

    if (!myWingman) myWingman = object->GetInParents<Wingman>(engine::WithInactive);
    if (myWingman && myWingman->aircraftOutline) particles->sprites = {myWingman->aircraftOutline};
}

} // namespace Vask
