#pragma once

#include "audio/HeldSound.h"
#include "missions/mapobjects/HoverMapObject.h"

namespace Vask {

class DropMissionObject;
class SpecialInterestObject;

/// A place on the map where cargo is wanted. Only players who fly low can deliver. The first particle effect among the children
/// of the place's graphic is its smoke signal.
class DropSpotMapObject : public HoverMapObject {
public:
    enum class DROP_STATE : std::uint8_t { INACTIVE, HOVERING };

    DROP_STATE state = DROP_STATE::INACTIVE;
    Ref<DropMissionObject> drop;                        // inactive until it is delivered
    Ref<SpecialInterestObject> specialIntrestObject;

    using HoverMapObject::Initialize;
    void Initialize(SceneObject* graphic, ProgressBarController* bar, PointingArrowsController* pointingArrows, DropMissionObject* cargo);

    void Activate() override;
    void Deactivate(bool disableGraphic) override;
    void RemoveMissionProperty(bool includeFx) override;
    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void UpdateMe() override;

private:
    void DropProgress();
    void Deliver();
    void SetSmoking(bool smokes) const;

    HeldSound progressSoundFx;
};

} // namespace Vask
