#pragma once

#include "core/Singleton.h"
#include "engine/base/Bounds.h"

namespace Vask {

struct ALTITUDE;

/// The playfield, as large as the view from the players' altitude without any zoom, and on tablets wider. Whatever moves with it
/// is a child of its object. Edges count as inside.
class BattleArea : public Singleton<BattleArea> {
public:
    // Parents for objects that belong to other classes.
    Ref<SceneObject> MissionRelated;
    Ref<SceneObject> Formations;
    Ref<SceneObject> Wingmen;
    Ref<SceneObject> PilotSystemEffects;
    Ref<SceneObject> FixedReferenece;           // for everything else, such as storm clouds

    static inline engine::Static<Vec2> BATTLE_AREA_SIZE = Vec2(0);

    // As of the last update. All but the last have unlimited depth, so that z does not matter.
    engine::Bounds battleAreaBounds;
    engine::Bounds battleAreaExtendedBounds;    // beyond these, nothing is a target, and shots out of view end
    engine::Bounds battleAreaInnerBounds;       // a tenth smaller than the battle area
    /// As large as the camera's view at its current zoom, but centred like the others, and with depth 0. Nothing in the game
    /// reads this.
    engine::Bounds battleAreaBoundsCamDependent;

    bool IsInsideBattleArea(Vec3 worldPosition) const { return battleAreaBounds.Contains2D(worldPosition); }
    bool IsInsideBattleAreaExtended(Vec3 worldPosition) const { return battleAreaExtendedBounds.Contains2D(worldPosition); }
    /// 0 at the lower edge, 1 at the upper one; less or more beyond them.
    float RelativeHeightinBattleArea(float worldPositionY) const;

    Vec2 GetCorrespondingBattleAreaSize(const ALTITUDE* altitude) const;
    Vec2 GetCorrespondingBattleAreaExtents(const ALTITUDE* altitude) const { return GetCorrespondingBattleAreaSize(altitude) * 0.5f; }
    /// Returns a box with the battle area's centre, its size at this altitude and no depth. Nothing in the game calls this.
    engine::Bounds GetCorrespondingCollisionBounds(const ALTITUDE* altitude) const;

    /// Centres the bounds on this point in the next update only; otherwise they are centred on the area's object.
    void SetBattleAreaReferencePositionForThisFrame(Vec3 referencePosition);

    void OnCreate() override;
    void UpdateMe() override;

private:
    float cameraSystemAspect = 1.6f;            // width divided by height
    bool isTabletVersion = false;
    bool useReferencePosition = false;
    Vec3 referencePosition;
    Vec3 centerPosition;
};

} // namespace Vask
