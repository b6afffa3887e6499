/*
 * Keeps a component's on/off state in step with its own flags and its object's. SetEnabled only
 * stores the wish; UpdateOn compares the wanted state with isOn and calls back only on a
 * difference. Create does not call UpdateOn, so the component stays off until a caller does.
 */
#include "engine/object/Component.h"

#include "engine/object/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/Fields.h"
#include "engine/object/Routines.h"
#include "engine/object/SceneObject.h"

namespace engine {

FIELDS(Component, void)

Component::Component() = default;

std::string Component::Describe() const {
    std::string className = type ? std::string(type->name) : Living::Describe();
    return object ? object->name.Text() + " (" + className + ")" : className;
}

void Component::SetEnabled(bool enabled) {
    isEnabled = enabled;
    UpdateOn();
}

void Component::Create() {
    if (isCreated) return;
    // Set before the call, so that an OnCreate that throws or leads back here is not run again.
    isCreated = true;
    try {
        OnCreate();
    } catch (...) {
        LogCaught(this, "OnCreate");
    }
}

void Component::UpdateOn() {
    bool shouldBeOn = isCreated && isEnabled && object && object->isActive && IsAlive();
    if (shouldBeOn == isOn) return;
    // Stored before the callbacks, so that SetEnabled(false) inside OnActivated sees the component
    // as on and runs OnDeactivated at once, nested.
    isOn = shouldBeOn;
    try {
        if (isOn) {
            Calls::SwitchOn(*this);
            OnActivated();
        } else {
            Calls::SwitchOff(*this);
            OnDeactivated();
        }
    } catch (...) {
        // Tests the local value, because a nested UpdateOn may have changed isOn.
        LogCaught(this, shouldBeOn ? "OnActivated" : "OnDeactivated");
    }
}

RoutineHandle Component::Start(Routine routine) { return Routines::Start(*this, std::move(routine)); }

void Component::Stop(const RoutineHandle& routine) {
    if (routine) routine->Stop();
}

void Component::StopAll() { Routines::EndAllOf(*this); }

} // namespace engine
