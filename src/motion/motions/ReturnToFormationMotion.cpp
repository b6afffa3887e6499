/*
 * Steers an aircraft back to its slot in a row and hands it over to the row on arrival. Each
 * update asks the row for the slot again, so the aircraft also finds a slot that has moved since
 * the last frame.
 */
#include "motion/motions/ReturnToFormationMotion.h"

#include "core/VaskMath.h"
#include "motion/formations/SubFormation.h"
#include "units/aircraft/Aircraft.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"

namespace Vask {

ReturnToFormationMotion::ReturnToFormationMotion(IHasMotion* movingObject, SubFormation* subformation, int positionID)
    : BasicFlightMotion(movingObject, FACING::PATH, 90), targetSubformation(subformation), positionID(positionID) {
    returnsGlobalPosition = true;
}

void ReturnToFormationMotion::SendBack(Aircraft* aircraft) {
    if (!aircraft || !aircraft->subFormation || aircraft->alreadyDeadOrGone) return;
    aircraft->motionHandler->ImmediateBehaviourChange(
        std::make_shared<ReturnToFormationMotion>(aircraft, aircraft->subFormation.Get(), aircraft->subFormationPosIndex));
}

void ReturnToFormationMotion::UpdateBaseMotion() {
    SceneObject& unit = Moved();
    const Vec3 position = unit.Position();
    const float way = DeltaTime() * Speed();
    if (!targetSubformation) {
        Ref battleArea = BattleArea::Instance();
        reachedEnd = battleArea && battleArea->IsInsideBattleAreaExtended(position);
        newPosition = position + Vec3(0, way, 0);
        return;
    }
    // The extra tenth of speed lets the aircraft catch up with a slot that moves away as fast as
    // it flies itself: at speed 10, it gains 1 unit a second.
    constexpr float tolerance = 0.1f, faster = 1.1f;
    const Vec3 slot = targetSubformation->GetPositionInFormation(positionID);
    newPosition = Vec3(VaskMath::MoveTowards(Vec2(position), Vec2(slot), way * faster), 0);
    // On the way, the aircraft grows or shrinks to the size that aircraft have at the altitude of its row.
    const Vec3 size(targetSubformation->altitude ? *targetSubformation->altitude->scaleFactor : 1);
    // The weight of the present size shrinks with the distance: 2 units away it is 0.5, so half of
    // the difference goes in this frame, and at the slot the row's size applies in full.
    unit.SetLocalScale(engine::Lerp(size, unit.LocalScale(), 0.25f * VaskMath::DistanceTo2D(position, slot)));

    Aircraft* aircraft = dynamic_cast<Aircraft*>(movingObject.Get());
    // Arrival is judged by the position before this frame's step. Outside the visible area, the
    // rest of the way is skipped.
    if (!PositionReached(position, slot, tolerance) && !(aircraft && aircraft->IsOutsideVisibleArea())) return;
    reachedEnd = true;
    movingObject->motionHandler->UnregisterSpecificMotion(this);
    if (aircraft) targetSubformation->ReIntegrateInFormation(aircraft, positionID);
}

} // namespace Vask
