#include "engine/input/Pad.h"

#include <memory>

namespace engine {

namespace {

std::vector<std::unique_ptr<Pad>> made;     // also pads that were taken away, which stay readable
std::vector<Pad*> all;                      // the attached pads

Pad* Find(int device) {
    for (Pad* pad : all)
        if (pad->device == device) return pad;
    return nullptr;
}

int FreeSlot() {
    int slot = 0;
    while (Pad::InSlot(slot)) ++slot;
    return slot;
}

} // namespace

Event<Pad*> Pad::attached;
Event<Pad*> Pad::detached;

const std::vector<Pad*>& Pad::All() { return all; }

Pad* Pad::InSlot(int slot) {
    for (Pad* pad : all)
        if (pad->slot == slot) return pad;
    return nullptr;
}

void Pad::Attach(int device, const std::string& name) {
    if (Find(device)) return;
    made.push_back(std::make_unique<Pad>(device, FreeSlot(), name));
    all.push_back(made.back().get());
    attached(all.back());
}

void Pad::Detach(int device) {
    Pad* pad = Find(device);
    if (!pad) return;
    std::erase(all, pad);
    pad->isAttached = false;
    pad->values = pad->before = {};
    pad->rumble = {};
    detached(pad);
}

bool Pad::Set(int device, PadControl control, float value) {
    Pad* pad = Find(device);
    if (!pad) return true;
    float& current = pad->values[std::size_t(control)];
    if (current == value) return true;
    // A stick may change several times in a frame. But if it is pushed and let go within one frame, it returns to rest one frame
    // later, as buttons do, so that the game sees the push.
    const bool isButton = control < PadControl::LeftStickX;
    const bool isShortPush = value == 0 && pad->before[std::size_t(control)] == 0;
    if (pad->Changed(control) && (isButton || isShortPush)) return false;
    current = value;
    return true;
}

bool Pad::Rest() {
    for (const Pad* pad : all)
        for (int control = 0; control < controlCount; ++control)
            if (pad->WentDown(PadControl(control))) return false;
    for (Pad* pad : all) pad->values = {};
    return true;
}

void Pad::BeginFrame() {
    for (Pad* pad : all) {
        pad->before = pad->values;
        pad->rumble = {};
    }
}

void Pad::Reset() {
    attached.Clear();
    detached.Clear();
    all.clear();
    made.clear();
}

} // namespace engine
