#pragma once

#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

namespace engine {

class ClassInfo;
class SceneObject;

/// A piece of an object's behaviour. Callbacks that a class does not override cost nothing; none may be overloaded.
/// Order in a frame: OnFirstTick, Tick, routines, animators, LateTick.
class Component : public Living {
public:
    /// Called once, when the object is first active. By then, the fields of all objects of its template or scene are set. Other
    /// objects may have called public methods already, so do not undo their work here.
    virtual void OnCreate() {}
    virtual void OnActivated() {}
    virtual void OnFirstTick() {}
    virtual void Tick() {}
    virtual void LateTick() {}
    virtual void OnDeactivated() {}
    /// Called when the component is destroyed, if it had OnCreate. Other objects, managers too, may be gone already.
    virtual void OnTeardown() {}
    virtual void OnAppQuit() {}
    virtual void OnFocus(bool /*hasFocus*/) {}

    /// Null in a component that was made without an object.
    SceneObject* object = nullptr;

    bool IsEnabled() const { return isEnabled; }
    /// A disabled component gets no ticks, but its routines go on.
    void SetEnabled(bool enabled);
    /// Enabled, and its object active in the hierarchy. Still false in OnCreate.
    bool IsOn() const { return isOn; }

    /// Runs the routine to its first wait; the frame loop does the rest. It ends for good when the object becomes inactive.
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
    // Brings isOn up to date, and calls OnActivated or OnDeactivated if it has changed.
    void UpdateOn();

    const ClassInfo* type = nullptr;
    Component* next = nullptr;              // on the same object
    RunningRoutine* routines = nullptr;     // those started here, linked by nextOfHost
    std::uint64_t callKey = 0;              // the order of calls within a phase: by ClassInfo::Order, then by creation
    std::uint32_t indexInClass = 0;         // in ClassInfo::instances
    bool isEnabled = true;
    bool isOn = false;
    bool isCreated = false;
    bool hadFirstTick = false;
    std::uint8_t listedIn = 0;              // bits of the call lists it stands in
};

} // namespace engine
