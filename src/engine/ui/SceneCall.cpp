/*
 * Calls methods by name on the first component of the target that has them; a missing target or
 * method and a thrown exception are only logged, so the calls after it still run.
 */
#include "engine/ui/SceneCall.h"

#include "engine/base/Log.h"
#include "engine/object/Callback.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

#include <charconv>

namespace engine {

FIELDS(SceneCall, void, target, method, argument)

void SceneCall::Run() const {
    if (!target) return LogWarning("No object is given on which to call ", method);
    for (Component* component : target->GetAll<Component>()) {
        const Method* found = component->Class().FindMethod(method);
        if (!found) continue;
        Argument given{0, argument};
        // Text that is no number, such as OPTIONS, leaves the number at 0; the method can still
        // use the text.
        if (argument == "true") given.number = 1;
        else std::from_chars(argument.data(), argument.data() + argument.size(), given.number);
        try {
            found->call(*component, given);
        } catch (...) {
            LogCaught(component, found->name);
        }
        return;
    }
    LogWarning(*target, ": nothing on it has a method ", method);
}

void RunAll(const std::vector<SceneCall>& calls) {
    // Loops over a copy, since a called method may change the list.
    for (const SceneCall& call : std::vector(calls)) call.Run();
}

} // namespace engine
