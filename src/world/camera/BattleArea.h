#pragma once

#include "core/Singleton.h"
#include "engine/base/Bounds.h"

namespace Vask {

struct ALTITUDE;

/// The playfield. It stands where the game camera looks, and is as large as what flies at the players' altitude needs.
/// What moves with it hangs below its object. Edges are inside.
class BattleArea : public Singleton<BattleArea> {
public:
    // What others hang their things on.
    Ref<SceneObject> MissionRelated;
    Ref<SceneObject> Formations;
    Ref<SceneObject> Wingmen;
    Ref<SceneObject> PilotSystemEffects;
    Ref<SceneObject> FixedReferenece;           // what does not move with the formations

    static inline engine::Static<Vec2> BATTLE_AREA_SIZE = Vec2(0);

    // Of the last update. All but the camera's view have no end in depth.
    engine::Bounds battleAreaBounds;
    engine::Bounds battleAreaExtendedBounds;    // who is out of these is gone
    engine::Bounds battleAreaInnerBounds;
    engine::Bounds battleAreaBoundsCamDependent;

    bool IsInsideBattleArea(Vec3 worldPosition) const { return battleAreaBounds.Contains2D(worldPosition); }
    bool IsInsideBattleAreaExtended(Vec3 worldPosition) const { return battleAreaExtendedBounds.Contains2D(worldPosition); }
    /// 0 at the lower edge, 1 at the upper one, and on beyond them.
    float RelativeHeightinBattleArea(float worldPositionY) const;

    Vec2 GetCorrespondingBattleAreaSize(const ALTITUDE* altitude) const;
    Vec2 GetCorrespondingBattleAreaExtents(const ALTITUDE* altitude) const { return GetCorrespondingBattleAreaSize(altitude) * 0.5f; }
    /// Where units of an altitude can touch each other.
    engine::Bounds GetCorrespondingCollisionBounds(const ALTITUDE* altitude) const;

    /// The next update centres on this point, and the one after it on the battle area again.
    void SetBattleAreaReferencePositionForThisFrame(Vec3 referencePosition);

    void OnCreate() override;
    void UpdateMe() override;

private:
    float cameraSystemAspect = 1.6f;            // width by height
    bool isTabletVersion = false;
    bool useReferencePosition = false;
    Vec3 referencePosition;
    Vec3 centerPosition;
};

} // namespace Vask
