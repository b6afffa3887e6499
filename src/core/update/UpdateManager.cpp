/*
 * Calls the registered objects in two passes, UpdateMe in Tick and LateUpdateMe in LateTick. A
 * start or stop request flips the object's isUpdating flag at once but only queues the object in
 * its pass; the next tick of that pass first works off the queues and then calls the rows in
 * order. Registrations and starts that come before Initialize wait in static lists, which
 * Initialize replays. CleanUp empties the rows and resets the flags, so that a later manager can
 * start the objects again.
 */
#include "core/update/UpdateManager.h"

#include "engine/base/Log.h"
#include "engine/object/Callback.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace Vask {

using engine::LogError;

FIELDS(UpdateManager, UpdateBaseMono, m_UpdateCategories)

UpdateManager::UpdateManager() {
    using enum UpdateCategory;
    m_UpdateCategories = {
        System, PlayerAircraft, Aircraft, ModularUnit, Weapon, Projectile, WaterIdle,
        // CollisionSystem checks contacts in LateSystem. By then formations and units have moved, and it is settled which
        // colliders take part in this frame.
        LateFormationMotionHandler, LateMotionHandler, LateColliderHandler, LateSystem, LateDeathHandler, LateCloud};
}

// ---- passes

void UpdateManager::Pass::SetRows(const std::vector<UpdateCategory>& categories) {
    // A category that already has a row is skipped, so a repeated entry in m_UpdateCategories
    // gives neither a second row nor a second call.
    for (UpdateCategory category : categories)
        if (!Find(category)) rows.push_back({category, {}});
}

UpdateManager::Row* UpdateManager::Pass::Find(UpdateCategory category) {
    for (Row& row : rows)
        if (row.category == category) return &row;
    return nullptr;
}

// Additions come before removals, so that an object started and then stopped since the last tick
// is added and taken out again. One that was stopped and restarted is in the list twice for a
// moment, and the removal takes out one of the two.
void UpdateManager::Pass::ApplyRequests() {
    // Objects that were destroyed after the request are left out.
    for (const UpdateHandle& node : additions) {
        Row* row = node ? Find(node->updateCategory) : nullptr;
        if (!row) continue;
        node->placeInList = std::uint32_t(row->list.size());
        row->list.push_back(node);
    }
    additions.clear();
    for (const UpdateHandle& node : removals) {
        Row* row = node ? Find(node->updateCategory) : nullptr;
        if (!row) continue;
        List& list = row->list;
        std::size_t place = node->placeInList;
        // placeInList is only a first guess, because the clean-up at the end of Run shifts entries
        // without renumbering them. When it misses, a search finds the place.
        if (place >= list.size() || list[place] != node)
            place = std::size_t(std::find(list.begin(), list.end(), node) - list.begin());
        if (place == list.size()) continue;
        // The last entry fills the gap, which saves shifting the rest but changes the order within
        // the category: removing A from A, B, C leaves C, B, with C now at place 0.
        list[place] = list.back();
        if (IUpdateBase* moved = list[place].Get()) moved->placeInList = std::uint32_t(place);
        list.pop_back();
    }
    removals.clear();
}

void UpdateManager::Pass::Run(void (IUpdateBase::*call)(), const char* name) {
    for (Row& row : rows) {
        // Objects stopped during the round are still called in it, as their removal waits for
        // ApplyRequests. Destroyed ones have turned null and are skipped.
        for (std::size_t i = 0; i < row.list.size(); ++i) {
            IUpdateBase* one = row.list[i].Get();
            if (!one) continue;
            // An exception ends only this object's call; it is logged, and the round goes on with
            // the next object.
            try {
                (one->*call)();
            } catch (...) {
                engine::LogCaught(row.list[i].Owner(), name);
            }
        }
        // Dead entries go only after the loop, since erasing inside it would shift the places
        // still to be visited.
        std::erase_if(row.list, [](const UpdateHandle& node) { return !node; });
    }
}

void UpdateManager::Tick() {
    // While updates are stopped, requests stay queued and take effect in the first tick after
    // that.
    if (!isInitialized || stopUpdates) return;
    update.ApplyRequests();
    update.Run(&IUpdateBase::UpdateMe, "UpdateMe");
}

void UpdateManager::LateTick() {
    if (!isInitialized || stopUpdates) return;
    late.ApplyRequests();
    late.Run(&IUpdateBase::LateUpdateMe, "LateUpdateMe");
}

// ---- set-up

void UpdateManager::RegisterSceneManagers() {
    static constexpr struct {
        const char* manager;
        UpdateType type;
        UpdateCategory category;
    } managers[] = {
        {"CollisionSystem", UpdateType::LATE, UpdateCategory::LateSystem},
        {"GameController", UpdateType::UPDATE, UpdateCategory::System},
        {"BattleArea", UpdateType::UPDATE, UpdateCategory::System},
        {"PilotSystem", UpdateType::UPDATE, UpdateCategory::System},
        {"WingmanManager", UpdateType::UPDATE, UpdateCategory::System},
        {"EventSystemHandler", UpdateType::UPDATE, UpdateCategory::System},
        {"SoundFxHandler", UpdateType::UPDATE, UpdateCategory::System},
        {"Timer", UpdateType::UPDATE, UpdateCategory::System},
        {"SnippetsHandler", UpdateType::UPDATE, UpdateCategory::System},
        {"SkipHandler", UpdateType::UPDATE, UpdateCategory::System},
        {"EffectsPool", UpdateType::UPDATE, UpdateCategory::System},
        {"ScreenEffects", UpdateType::UPDATE, UpdateCategory::System},
        {"IngameScreenManager", UpdateType::UPDATE, UpdateCategory::System},
    };
    for (const auto& entry : managers) {
        const engine::ClassInfo* type = engine::ClassInfo::Find(entry.manager);
        Component* manager = type ? engine::FindComponent(*type, engine::ActiveOnly) : nullptr;
        // Managers that outlive scenes, such as EffectsPool, still have their `updateListNode` from the scene before. Without the
        // last argument, RegisterForUpdate would take them for registered and leave them out.
        if (auto* updatable = dynamic_cast<IUpdateBase*>(manager)) RegisterForUpdate(updatable, entry.type, entry.category, true, true);
    }
}

static bool IsSwitchedOff(const IUpdateBase* updateBase) {
    const auto* component = dynamic_cast<const UpdateBaseMono*>(updateBase);
    return component && !component->BlockAutoUpdateToggle && !component->IsOn();
}

void UpdateManager::Initialize() {
    if (!isInitialized) {
        // Set first, because StartUpdating would otherwise send the objects registered below back
        // to the waiting list.
        isInitialized = true;
        update.SetRows(m_UpdateCategories);
        late.SetRows(m_UpdateCategories);
        RegisterSceneManagers();
        for (const Registration& waiting : std::exchange(*DelayedRegistrations, {})) {
            // A component that was switched off after it registered does not start, such as players who wait for their take-off.
            const bool hasStopped = waiting.wasOn && IsSwitchedOff(waiting.instance.Get());
            RegisterForUpdate(waiting.instance.Get(), waiting.type, waiting.category, waiting.startUpdating && !hasStopped);
        }
        // Starts come after the registrations, which reset isUpdating and set the type and
        // category that choose the pass. Objects that were already started above are ignored.
        StartUpdating(std::exchange(*DelayedUpdateStarts, {}));
    }
    stopUpdates = false;
}

void UpdateManager::CleanUp() {
    const auto empty = [](List& list) {
        for (const UpdateHandle& node : list)
            if (node) node->isUpdating = false;
        list.clear();
    };
    for (Pass* pass : {&update, &late}) {
        for (Row& row : pass->rows) empty(row.list);
        // Waiting additions already have isUpdating set, so their flags need the reset too. Those
        // in removals had theirs cleared by StopUpdating.
        empty(pass->additions);
    }
    isInitialized = false;
    OnTeardown();
    object->SetActive(false);
    engine::Destroy(object);
}

// ---- requests

void UpdateManager::RegisterForUpdate(IUpdateBase* updateBase, UpdateType type, UpdateCategory category, bool startUpdating,
                                      bool ignoreDoubleRegistration) {
    if (!updateBase || (updateBase->updateListNode && !ignoreDoubleRegistration)) return;
    updateBase->updateType = type;
    updateBase->updateCategory = category;
    // A flag left over from an earlier scene would make StartUpdating ignore the object.
    updateBase->isUpdating = false;
    updateBase->updateListNode = updateBase;
    if (startUpdating) StartUpdating(updateBase->updateListNode);
}

void UpdateManager::RegisterWhenAvaliable(IUpdateBase* updateBase, UpdateType type, UpdateCategory category, bool startUpdating) {
    Ref manager = Instance();
    if (manager && manager->isInitialized) manager->RegisterForUpdate(updateBase, type, category, startUpdating);
    else DelayedRegistrations->push_back({updateBase, type, category, startUpdating, !IsSwitchedOff(updateBase)});
}

UpdateManager::Pass* UpdateManager::PassOf(IUpdateBase& updateBase, const char* request) {
    if (updateBase.updateType != UpdateType::UPDATE && updateBase.updateType != UpdateType::LATE) {
        LogError("Something went terribly wrong - UpdateManager: ", request, " :", *updateBase.updateListNode.Owner());
        return nullptr;
    }
    Pass& pass = updateBase.updateType == UpdateType::UPDATE ? update : late;
    // Checked before the caller changes the flag, since ApplyRequests silently drops an object
    // whose category has no row.
    if (pass.Find(updateBase.updateCategory)) return &pass;
    LogError(*updateBase.updateListNode.Owner(), ": the update manager's categories lack ", updateBase.updateCategory);
    return nullptr;
}

void UpdateManager::StartUpdating(const UpdateHandle& node) {
    if (!isInitialized) return StartUpdatingWhenAvailable(node);
    if (!node || node->isUpdating) return;
    if (Pass* pass = PassOf(*node, "StartUpdating")) {
        node->isUpdating = true;
        pass->additions.push_back(node);
    }
}

void UpdateManager::StopUpdating(const UpdateHandle& node) {
    if (!node || !node->isUpdating || IsQuitting()) return;
    if (Pass* pass = PassOf(*node, "StopUpdating")) {
        node->isUpdating = false;
        pass->removals.push_back(node);
    }
}

void UpdateManager::StartUpdating(const std::vector<UpdateHandle>& nodes) {
    for (const UpdateHandle& node : nodes) StartUpdating(node);
}

void UpdateManager::StopUpdating(const std::vector<UpdateHandle>& nodes) {
    for (const UpdateHandle& node : nodes) StopUpdating(node);
}

void UpdateManager::StartUpdatingWhenAvailable(const UpdateHandle& node) {
    Ref manager = Instance();
    // Only an initialised manager gets the call, as StartUpdating of any other would come straight
    // back here.
    if (manager && manager->isInitialized) manager->StartUpdating(node);
    else DelayedUpdateStarts->push_back(node);
}

} // namespace Vask
