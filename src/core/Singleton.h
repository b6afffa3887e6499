#pragma once

#include "core/update/UpdateBase.h"
#include "engine/base/Static.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

namespace Vask {

/// Returns a component of this class on an active object of an open scene, or null.
Component* FindManager(const std::type_info& type);

/// Base of the managers: classes that have a single object. Instance finds the manager in the open scenes, and never
/// creates it. A second manager of the same class destroys itself and its object.
template<class T>
class Singleton : public UpdateBaseMono {
public:
    /// Returns null if there is no such manager.
    static Ref<T> Instance() {
        State& now = state;
        if (now.checkedFrame != engine::Time::frameCount) Check(now);
        if (now.wasNull) now.instance = static_cast<T*>(FindManager(typeid(T)));
        return now.instance;
    }

    /// Returns whether there is no manager, without searching the scenes. A new manager may be noticed only in the next frame.
    static bool IsInstanceNull() {
        State& now = state;
        if (now.checkedFrame != engine::Time::frameCount) Check(now);
        return now.wasNull;
    }

    void OnCreate() override {
        State& now = state;
        if (now.instance && now.instance.Get() != this) {
            object->SetActive(false);
            engine::Destroy(object);
            return;
        }
        now.instance = static_cast<T*>(this);
        Instance();
    }
    void OnTeardown() override {
        State& now = state;
        if (now.instance.Last() != this) return;
        now = {.instance = nullptr, .checkedFrame = engine::Time::frameCount, .wasNull = true, .isQuitting = now.isQuitting};
    }
    void OnAppQuit() final { (*state).isQuitting = true; }

protected:
    static bool IsQuitting() { return (*state).isQuitting; }

private:
    struct State {
        Ref<T> instance;
        std::int64_t checkedFrame = -1;
        bool wasNull = false;
        bool isQuitting = false;
    };
    static void Check(State& now) {
        now.wasNull = !now.instance;
        now.checkedFrame = engine::Time::frameCount;
    }

    static inline engine::Static<State> state;
};

/// Makes the object a child of the object "Singletons", which is created if it is missing.
void AddSingletonToParent(SceneObject* object);

} // namespace Vask
