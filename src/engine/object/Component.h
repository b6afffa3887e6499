#pragma once

#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

namespace engine {

class ClassInfo;
class SceneObject;

/// What gives an object its behaviour. A callback that a class does not override costs nothing; none may be
/// overloaded. Order in a frame: OnFirstTick, Tick, routines, animators, LateTick.
class Component : public Living {
public:
    /// Once, when its object is first active; all fields of the whole tree are set by then. Public methods may have
    /// been called before, and their work must not be undone here.
    virtual void OnCreate() {}
    virtual void OnActivated() {}
    virtual void OnFirstTick() {}
    virtual void Tick() {}
    virtual void LateTick() {}
    virtual void OnDeactivated() {}
    /// Only for those that had OnCreate. Others, managers too, may be gone already.
    virtual void OnTeardown() {}
    virtual void OnAppQuit() {}
    virtual void OnFocus(bool /*hasFocus*/) {}

    /// Null in a component that was made without an object.
    SceneObject* object = nullptr;

    bool IsEnabled() const { return isEnabled; }
    /// Off: no ticks, but its routines go on.
    void SetEnabled(bool enabled);
    /// Enabled, and its object active in the hierarchy.
    bool IsOn() const { return isOn; }

    /// Runs the routine to its first wait, then once a frame. It ends for good when the object is switched off.
    RoutineHandle Start(Routine routine);
    void Stop(const RoutineHandle& routine);
    void StopAll();

    const ClassInfo& Class() const { return *type; }
    std::string Describe() const override;

protected:
    Component();
    Component(const Component&) = delete;
    Component& operator=(const Component&) = delete;

private:
    friend class CallList;
    friend class Calls;
    friend class Cloner;
    friend class Demolition;
    friend class Routines;
    friend class Scene;
    friend class SceneObject;

    void Create();
    // Brings isOn up to date and tells the component.
    void UpdateOn();

    const ClassInfo* type = nullptr;
    Component* next = nullptr;              // on the same object
    RunningRoutine* routines = nullptr;     // hosted here
    std::uint64_t callKey = 0;              // class order, then creation
    std::uint32_t indexInClass = 0;         // among the living ones of its class
    bool isEnabled = true;
    bool isOn = false;
    bool isCreated = false;
    bool hadFirstTick = false;
    std::uint8_t listedIn = 0;              // bits of the call lists it stands in
};

} // namespace engine
