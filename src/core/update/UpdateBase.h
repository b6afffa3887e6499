#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

namespace Vask {

ENUM(UpdateType, LATE, UPDATE)

// The numbers only tell the categories apart. Their order is in the update manager's table.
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
    bool isUpdating = false;                    // called every frame, or will be from the next frame on

private:
    friend class UpdateManager;
    std::uint32_t placeInList = 0;
};
using UpdateHandle = Ref<IUpdateBase>;

/// Base of updated objects that are not components.
class UpdateBase : public engine::Living, public IUpdateBase {};

/// Base of updated components. The updates start and stop with the component.
class UpdateBaseMono : public Component, public IUpdateBase {
public:
    bool BlockAutoUpdateToggle = false;     // true: is updated even while the component is disabled

    void OnActivated() override;
    void OnDeactivated() override;
};

} // namespace Vask
