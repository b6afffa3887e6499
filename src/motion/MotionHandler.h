#pragma once

#include "core/UpdateBase.h"
#include "motion/BaseMotionBehaviour.h"

#include <memory>
#include <typeinfo>
#include <vector>

namespace Vask {

/// Moves a unit.
class MotionHandler : public UpdateBaseMono {
public:
    using Motion = std::shared_ptr<BaseMotionBehaviour>;

    void RegisterBehaviour(Motion motion);
    /// It goes before all others.
    void ImmediateBehaviourChange(Motion motion);
    void UnregisterSpecificMotion(const BaseMotionBehaviour* motion);
    /// Those of exactly this class.
    void UnregisterAllBaseMotionOfType(const std::type_info& type);
    const Motion& GetCurrentBaseMotion() const;

    template<class T>
    std::vector<T*> GetAllSpecifiedBaseMotion() const {
        std::vector<T*> found;
        for (const Motion& motion : baseMotionBehaviours)
            if (auto* wanted = dynamic_cast<T*>(motion.get())) found.push_back(wanted);
        return found;
    }

private:
    std::vector<Motion> baseMotionBehaviours;       // the first one counts
};

} // namespace Vask
