#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/MissionTypes.h"
#include "database/levels/MissionData.h"
#include "engine/object/Event.h"
#include "engine/object/Living.h"
#include "save/profile/CurrentProfile.h"

#include <vector>

namespace Vask {

class FormationTarget;
class MissionManager;

/// A task that a level sets the players, besides reaching its end. A mission class is found by the name of its record: for
/// MissionData_War the manager makes a Mission_War, which only needs `FIELDS(Mission_War, Mission)` in its source.
class Mission : public engine::Living {
public:
    using State = MissionState;

    MissionType missionType = MissionType::AceFight;
    State state = State::Inactive;                                  // never changes any more once it is Failed or Succeeded
    std::vector<MissionData::DialogueObject> missionDialogues;      // lines that have not been spoken yet
    bool missionModeFlag = false;                                   // in Mission_Drop: the cargo is a gun

    virtual ~Mission() = default;

    /// Sets the mission up by its record, which stays in memory until the level ends. Overrides call this first, then become
    /// Active and report their progress.
    virtual void Initialize(const MissionData& missionData);
    /// Called when the objects of the map are in their places.
    virtual void InitializeBackground() {}
    /// Subscribes to events when the mission becomes Active, and unsubscribes at its end. The call to unsubscribe may also come
    /// if the mission never became Active, or while the level is being removed.
    virtual void RegisterCallbacks(bool /*listens*/) {}
    /// Called in every frame while the mission is Active, but not in a pause.
    virtual void DoUpdate() {}
    /// Returns the target of enemies whose `targetEnum` is MissionObject, or null.
    virtual FormationTarget* EnemyTarget() const { return nullptr; }

    bool IsActive() const { return state == State::Active; }
    bool IsOver() const { return state == State::Failed || state == State::Succeeded; }
    void SetMissionState(State newState);
    void UpdateTick();
    void DestroyMission() { RegisterCallbacks(false); }
    /// Returns the picture of an icon. DEFAULT stands for the icon of the mission's kind. Null if that kind has none.
    Ref<engine::Sprite> GetIconSprite(MissionIcon iconLabel) const;

    /// Returns the mission of the running level if it is of this kind, otherwise null.
    template<class Kind = Mission>
    static Kind* Current() { return dynamic_cast<Kind*>(OfLevel()); }

protected:
    // Set the final state, then call the manager's EndMission. Do nothing if the mission is over already.
    void Succeed(bool slowMoAtEnd = true, bool blockLevelExecution = true) { End(true, slowMoAtEnd, blockLevelExecution); }
    void Fail(bool slowMoAtEnd = true, bool blockLevelExecution = true) { End(false, slowMoAtEnd, blockLevelExecution); }

    /// Adds the handler to the event, or removes it. For RegisterCallbacks:
    /// `Listen(listens, missionManager->onLevelFinish, &Mission_War::OnLevelFinish)`.
    template<class Kind, class Method, class... Args>
    void Listen(bool listens, engine::Event<Args...>& event, Method Kind::*handler) {
        if (listens) event.Add(static_cast<Kind*>(this), handler);
        else event.Remove(static_cast<Kind*>(this), handler);
    }

    template<class T>
    static T ByDifficulty(T easy, T normal, T hard) {
        return CurrentDifficulty() == GameDifficulty::EASY ? easy : CurrentDifficulty() == GameDifficulty::HARD ? hard : normal;
    }

    Ref<MissionManager> missionManager;         // null until Initialize

private:
    friend class MissionManager;

    static Mission* OfLevel();
    void End(bool success, bool slowMoAtEnd, bool blockLevelExecution);
};

} // namespace Vask
