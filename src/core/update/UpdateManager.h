#pragma once

#include "core/Singleton.h"

#include <vector>

namespace Vask {

/// Calls UpdateMe or LateUpdateMe of all registered objects, category by category in the order of m_UpdateCategories. Starting
/// or stopping an object takes effect in the next round of these calls. Until a scene's manager is initialised, requests
/// to register or start an object have to wait, and requests to stop one are ignored.
class UpdateManager : public Singleton<UpdateManager> {
public:
    std::vector<UpdateCategory> m_UpdateCategories;     // in the order in which they are updated

    UpdateManager();

    void Initialize();
    void RegisterForUpdate(IUpdateBase* updateBase, UpdateType type, UpdateCategory category, bool startUpdating,
                           bool ignoreDoubleRegistration = false);
    static void RegisterWhenAvaliable(IUpdateBase* updateBase, UpdateType type, UpdateCategory category, bool startUpdating);

    void StartUpdating(const UpdateHandle& node);
    void StopUpdating(const UpdateHandle& node);
    void StartUpdating(const std::vector<UpdateHandle>& nodes);
    void StopUpdating(const std::vector<UpdateHandle>& nodes);
    static void StartUpdatingWhenAvailable(const UpdateHandle& node);

    /// While set, nothing is updated.
    void StopUpdates(bool flag) { stopUpdates = flag; }
    /// Stops updating all objects, and destroys the manager, so that from now on there is none.
    void CleanUp();

    void Tick() override;
    void LateTick() override;

private:
    using List = std::vector<UpdateHandle>;
    struct Row {
        UpdateCategory category;
        List list;
    };
    /// One round of calls in each frame: that of UpdateMe, or that of LateUpdateMe.
    struct Pass {
        std::vector<Row> rows;          // one for each category
        List additions;
        List removals;

        void SetRows(const std::vector<UpdateCategory>& categories);
        Row* Find(UpdateCategory category);
        void ApplyRequests();
        void Run(void (IUpdateBase::*call)(), const char* name);
    };
    struct Registration {
        UpdateHandle instance;
        UpdateType type;
        UpdateCategory category;
        bool startUpdating;
        bool wasOn;                 // whether the component was enabled when it registered
    };

    void RegisterSceneManagers();
    // Returns the pass that updates the object. If there is none, logs an error and returns null.
    Pass* PassOf(IUpdateBase& updateBase, const char* request);

    Pass update;
    Pass late;
    bool stopUpdates = false;
    bool isInitialized = false;

    static inline engine::Static<std::vector<Registration>> DelayedRegistrations;
    static inline engine::Static<List> DelayedUpdateStarts;
};

} // namespace Vask
