/*
 * Keeps the state of a level's mission and passes its end on to the manager. Initialize must come
 * first, because End calls through the manager that it looks up. Changes of state go through
 * SetMissionState, which also switches the event handlers, and UpdateTick reaches DoUpdate only
 * while the mission is Active.
 */
#include "missions/Mission.h"

#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "missions/MissionManager.h"

namespace Vask {

FIELDS(Mission, void)

Mission* Mission::OfLevel() {
    const MissionManager* manager = MissionManager::OfLevel();
    return manager ? manager->currentMission.Get() : nullptr;
}

void Mission::Initialize(const MissionData& missionData) {
    missionManager = MissionManager::OfLevel();
    missionType = missionData.missionType;
    missionDialogues = missionData.dialogueObjects;
}

void Mission::SetMissionState(State newState) {
    // A final state stays: after Succeeded, a later Failed is ignored and the handlers are not
    // switched again.
    if (newState == state || IsOver()) return;
    state = newState;
    RegisterCallbacks(IsActive());
}

void Mission::UpdateTick() {
    if (IsActive()) DoUpdate();
}

void Mission::End(bool success, bool slowMoAtEnd, bool blockLevelExecution) {
    if (IsOver()) return;
    // The state is final before the manager hears of it, so a second Succeed or Fail during
    // EndMission returns at the check above.
    SetMissionState(success ? State::Succeeded : State::Failed);
    missionManager->EndMission(success, slowMoAtEnd, blockLevelExecution);
}

static MissionIcon UsualIconOf(MissionType kind) {
    switch (kind) {
        case MissionType::AirRefuel: return MissionIcon::FUEL;
        case MissionType::PickUp: return MissionIcon::RESCUE;
        case MissionType::Defense: return MissionIcon::DEFEND;
        case MissionType::Destruction: return MissionIcon::BOMB;
        case MissionType::Drop: return MissionIcon::CRATE;
        case MissionType::TakeOver: return MissionIcon::TAKEOVER;
        default: return MissionIcon::DEFAULT;
    }
}

Ref<engine::Sprite> Mission::GetIconSprite(MissionIcon iconLabel) const {
    const MissionManager& manager = *MissionManager::OfLevel();
    // With DEFAULT, a PickUp mission looks up RESCUE, while a War mission stays at DEFAULT and
    // gets null.
    switch (iconLabel == MissionIcon::DEFAULT ? UsualIconOf(missionType) : iconLabel) {
        case MissionIcon::CRATE: return manager.missionIconCrate;
        case MissionIcon::BOMB: return manager.missionIconBomb;
        case MissionIcon::FUEL: return manager.missionIconFuel;
        case MissionIcon::RESCUE: return manager.missionIconRescue;
        case MissionIcon::DEFEND: return manager.missionIconDefend;
        case MissionIcon::QUESTION_MARK: return manager.missionIconQuestionMark;
        case MissionIcon::TAKEOVER: return manager.missionIconTakeOver;
        default: return nullptr;
    }
}

} // namespace Vask
