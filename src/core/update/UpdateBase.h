#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

namespace Vask {

ENUM(UpdateType, LATE, UPDATE)

// The numbers only tell the categories apart. UpdateManager::m_UpdateCategories has the order in which they are updated.
ENUM(UpdateCategory,
     System = -1803461041,
     Aircraft = -624194762,
     PlayerAircraft = -1052999369,
     ModularUnit = 375162766,
     Weapon = -1707954628,
     Projectile = 23504393,
     WaterIdle = 1789474155,
     LateSystem = 958052501,
     LateMotionHandler = 1958809998,
     LateFormationMotionHandler = -700645399,
     LateColliderHandler = 863488272,
     LateDeathHandler = -1109339108,
     LateCloud = 154284815)

/// Something that the update manager calls once a frame, in the order of the categories.
class IUpdateBase {
public:
    virtual ~IUpdateBase() = default;
    virtual void UpdateMe() {}
    virtual void LateUpdateMe() {}

    Ref<IUpdateBase> updateListNode;    // the handle for StartUpdating and StopUpdating; null until the object is registered
    UpdateType updateType = UpdateType::LATE;
    UpdateCategory updateCategory = UpdateCategory::System;
    bool isUpdating = false;                    // called every frame, starting with the next one at the latest

private:
    friend class UpdateManager;
    std::uint32_t placeInList = 0;
};
using UpdateHandle = Ref<IUpdateBase>;

/// Base of updated objects that are not components.
class UpdateBase : public engine::Living, public IUpdateBase {};

/// Base of updated components. Its updates start when the component is enabled, and stop when it is disabled.
class UpdateBaseMono : public Component, public IUpdateBase {
public:
    bool BlockAutoUpdateToggle = false;     // true: disabling the component does not stop its updates

    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace Vask
