#include "wingmen/hindrances/Hindrance.h"

#include "core/types/GameConstants.h"
#include "engine/object/Fields.h"
#include "wingmen/Wingman.h"

namespace Vask {

FIELDS(Hindrance, Component, type)

Hindrance* Hindrance::AddWingmanSpecificHindrance(Wingman& wingman) {
    const HINDRANCE_TYPE type = GameConstants::WingmanToHindrance(wingman.wingmanName);
    if (type < HINDRANCE_TYPE::POISONED || type >= HINDRANCE_TYPE::MAX) return nullptr;
    auto* hindrance = wingman.object->GetOrAdd<Hindrance>();
    hindrance->type = type;
    return hindrance;
}

} // namespace Vask
