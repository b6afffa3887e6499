#pragma once

#include "core/types/ComponentTypes.h"
#include "frontend/widgets/MenuTypes.h"

namespace engine {
class CanvasGroup;
}

namespace Vask {

ENUM(EFormation, DEFAULT, AIRCRAFT_SELECTION)

/// On each aircraft of the squad behind the menus: its pilot, and the camera that shows it.
class MenuFormationInfo : public Component {
public:
    Ref<SceneObject> m_CameraObject;
    int m_WingmanIdx = int(WINGMAN_NAME::_MAX);     // index in the campaign's order of pilots

    WINGMAN_NAME WingmanName() const { return m_InternalWingmanName; }
    void SetWingmanName(WINGMAN_NAME pilot);

private:
    WINGMAN_NAME m_InternalWingmanName = WINGMAN_NAME::_MAX;
};

/// The squad behind the menus. It flies in from below and out at the top. Sibling objects mark its places and formations.
class MenuAircraftFormationElement : public Component {
public:
    using FlyPosition = Vask::FlyPosition;
    using EFormation = Vask::EFormation;

    struct Formation {
        Ref<SceneObject> m_Leader, m_WingmanLeft, m_WingmanRight, m_WingmanBack;
    };

    Formation m_DefaultFormation, m_DefaultFormationAxis, m_AircraftSelectionFormation;
    Ref<SceneObject> m_MenuIdleTransform, m_MenuLevelSelectionTransform, m_AircraftSelectionTransform;
    Ref<SceneObject> m_FlyOutTransform, m_FlyInTransform;
    Ref<MenuFormationInfo> m_LeaderInfo, m_WingmanLeftInfo, m_WingmanRightInfo, m_WingmanBackInfo;      // one on each aircraft
    Ref<engine::CanvasGroup> m_CanvasGroup;
    float m_Speed = 1.5f;                               // seconds that a flight takes

    EFormation m_CurFormation = EFormation::DEFAULT;    // asked for last; a squad in sight takes it only when it next flies in
    FlyPosition m_CurPosition = FlyPosition::OUTSIDE;   // where the squad is, or flies to

    /// Flies the squad to a place. If it is flying already, the new flight follows afterwards; of several such calls only the
    /// last counts.
    void FlyToPosition(FlyPosition target, bool setFormation);
    /// Returns where the squad will stay once it has flown everywhere it was sent.
    FlyPosition Destination() const { return m_NextPos == FlyPosition::NONE ? m_CurPosition : m_NextPos; }
    void ChangeFormation(EFormation layout = EFormation::DEFAULT);
    static Vec3 GetWingmanPosition(WINGMAN_NAME pilot, const Formation& formation, Vec3 fallback);

    void Tick() override;

private:
    const SceneObject& PlaceOf(FlyPosition position) const;
    void TakePlaces();

    EFormation shownFormation = EFormation::DEFAULT;
    bool m_Move = false;
    FlyPosition m_NextPos = FlyPosition::NONE;
    float m_Timer = 0;
    Vec3 from, to, fromScale, toScale;
};

} // namespace Vask
