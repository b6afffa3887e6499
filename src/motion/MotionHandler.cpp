#include "motion/MotionHandler.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(MotionHandler, UpdateBaseMono)

void MotionHandler::RegisterBehaviour(Motion motion) { baseMotionBehaviours.push_back(std::move(motion)); }

void MotionHandler::ImmediateBehaviourChange(Motion motion) {
    baseMotionBehaviours.insert(baseMotionBehaviours.begin(), std::move(motion));
}

void MotionHandler::UnregisterSpecificMotion(const BaseMotionBehaviour* motion) {
    std::erase_if(baseMotionBehaviours, [motion](const Motion& other) { return other.get() == motion; });
}

void MotionHandler::UnregisterAllBaseMotionOfType(const std::type_info& type) {
    std::erase_if(baseMotionBehaviours, [&type](const Motion& motion) { return typeid(*motion) == type; });
}

const MotionHandler::Motion& MotionHandler::GetCurrentBaseMotion() const {
    static const Motion none;
    return baseMotionBehaviours.empty() ? none : baseMotionBehaviours.front();
}

} // namespace Vask
