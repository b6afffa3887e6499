/*
 * Moves the squad behind the menus by sliding and scaling this component's object, and gives the
 * four aircraft their places within the squad. FlyToPosition starts a flight or, while one runs,
 * stores the target in m_NextPos; Tick carries the flight out and on landing starts the stored
 * one. ChangeFormation records the wanted layout in m_CurFormation, and TakePlaces applies it. A
 * squad in sight keeps its old layout until it next flies in.
 */
#include "frontend/hub/MenuAircraftFormationElement.h"

#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "frontend/hub/MainMenuController.h"

namespace Vask {

using MenuFormation = MenuAircraftFormationElement::Formation;

FIELDS(MenuFormationInfo, Component, m_CameraObject)
FIELDS(MenuFormation, void, m_Leader, m_WingmanLeft, m_WingmanRight, m_WingmanBack)
FIELDS(MenuAircraftFormationElement, Component, m_DefaultFormation, m_DefaultFormationAxis, m_AircraftSelectionFormation,
       m_MenuIdleTransform, m_MenuLevelSelectionTransform, m_AircraftSelectionTransform, m_FlyOutTransform, m_FlyInTransform,
       m_LeaderInfo, m_WingmanLeftInfo, m_WingmanRightInfo, m_WingmanBackInfo, m_CanvasGroup, m_Speed)

void MenuFormationInfo::SetWingmanName(WINGMAN_NAME pilot) {
    m_InternalWingmanName = pilot;
    // A pilot that IndexOfPilot does not find leaves the old index as it was, although the name
    // has changed.
    m_WingmanIdx = MainMenuController::IndexOfPilot(pilot).value_or(m_WingmanIdx);
}

const SceneObject& MenuAircraftFormationElement::PlaceOf(FlyPosition position) const {
    switch (position) {
    case FlyPosition::IDLE: return *m_MenuIdleTransform;
    case FlyPosition::LEVEL_SELECTION: return *m_MenuLevelSelectionTransform;
    case FlyPosition::AIRCRAFT_SELECTION: return *m_AircraftSelectionTransform;
    // OUTSIDE ends here, at the place where the squad leaves. FlyToPosition reads the starting
    // place, m_FlyInTransform, by itself.
    default: return *m_FlyOutTransform;
    }
}

void MenuAircraftFormationElement::FlyToPosition(FlyPosition target, bool setFormation) {
    if (setFormation) ChangeFormation();
    if (target == FlyPosition::NONE) return;
    if (m_Move) {
        // This comes after the default layout that setFormation may have asked for, so the
        // selection layout wins.
        if (target == FlyPosition::AIRCRAFT_SELECTION) ChangeFormation(EFormation::AIRCRAFT_SELECTION);
        // A squad on its way to this target needs no second flight, in which it would leave and fly in again.
        m_NextPos = target == m_CurPosition ? FlyPosition::NONE : target;
        return;
    }
    if (target == FlyPosition::OUTSIDE && m_CurPosition == FlyPosition::OUTSIDE) return;

    const bool leaves = target == FlyPosition::OUTSIDE;
    // Only an arriving squad takes new places. A leaving one is still in sight and keeps its
    // layout.
    if (!leaves) TakePlaces();
    from = leaves ? PlaceOf(m_CurPosition).LocalPosition() : m_FlyInTransform->LocalPosition();
    to = PlaceOf(target).LocalPosition();
    // Both ends share the x of the place in the menu, so the squad never drifts sideways. With
    // that place at x = 3 and the marker below at x = 0, the flight runs from 3 to 3.
    from.x = to.x = leaves ? from.x : to.x;
    fromScale = object->LocalScale();
    toScale = PlaceOf(target).LocalScale();
    m_CurPosition = target;
    m_Move = true;
}

void MenuAircraftFormationElement::Tick() {
    if (!m_Move) return;
    // The timer advances after the move, so a flight starts at exactly 0 and ends at exactly 1.
    // With m_Speed 1.5 and frames of 0.5 s the parts are 0, 1/3, 2/3 and 1. A speed of 0 gives 1
    // at once, without a division.
    const float part = m_Timer < m_Speed ? m_Timer / m_Speed : 1;
    object->SetLocalPosition(engine::Lerp(from, to, part));
    object->SetLocalScale(engine::Lerp(fromScale, toScale, part));
    m_Timer += engine::Time::deltaTime;
    if (part < 1) return;
    // Must be cleared before the calls below, because FlyToPosition only stores its target while
    // m_Move is set.
    m_Move = false;
    m_Timer = 0;
    const FlyPosition next = std::exchange(m_NextPos, FlyPosition::NONE);
    if (next == FlyPosition::NONE || m_CurPosition == FlyPosition::OUTSIDE) return FlyToPosition(next, false);
    FlyToPosition(FlyPosition::OUTSIDE, false);         // the squad leaves first, because it always flies in from below
    if (next != FlyPosition::OUTSIDE) m_NextPos = next;
}

Vec3 MenuAircraftFormationElement::GetWingmanPosition(WINGMAN_NAME pilot, const Formation& formation, Vec3 fallback) {
    const std::optional<int> index = MainMenuController::IndexOfPilot(pilot);
    // The order follows the pilot's index and differs from the order of the fields: index 1 is the
    // right wingman, index 2 the left.
    const std::array places{formation.m_Leader, formation.m_WingmanRight, formation.m_WingmanLeft, formation.m_WingmanBack};
    return index ? places[std::size_t(*index)]->LocalPosition() : fallback;
}

void MenuAircraftFormationElement::ChangeFormation(EFormation layout) {
    m_CurFormation = layout;
    const bool isInSight = m_Move || m_CurPosition != FlyPosition::OUTSIDE;
    // Asking again for the layout already shown places the aircraft anew at once, which picks up
    // changed pilots or a changed side.
    if (!isInSight || layout == shownFormation) TakePlaces();
}

void MenuAircraftFormationElement::TakePlaces() {
    shownFormation = m_CurFormation;
    if (m_CurFormation == EFormation::AIRCRAFT_SELECTION) {
        const Formation& row = m_AircraftSelectionFormation;
        m_LeaderInfo->object->SetLocalPosition(row.m_Leader->LocalPosition());
        m_WingmanLeftInfo->object->SetLocalPosition(row.m_WingmanLeft->LocalPosition());
        m_WingmanRightInfo->object->SetLocalPosition(row.m_WingmanRight->LocalPosition());
        m_WingmanBackInfo->object->SetLocalPosition(row.m_WingmanBack->LocalPosition());
        return;
    }
    const Formation& formation = MainMenuController::Side() == CampaignFaction::AXIS ? m_DefaultFormationAxis : m_DefaultFormation;
    const std::span<const WINGMAN_NAME> pilots = MainMenuController::ChosenCampaignWingman();
    for (const Ref<MenuFormationInfo>& slot : {m_LeaderInfo, m_WingmanLeftInfo, m_WingmanRightInfo, m_WingmanBackInfo})
        if (std::size_t(slot->m_WingmanIdx) < pilots.size())
            slot->object->SetLocalPosition(GetWingmanPosition(pilots[std::size_t(slot->m_WingmanIdx)], formation, slot->object->LocalPosition()));
}

} // namespace Vask
