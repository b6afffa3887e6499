/*
 * Keeps a list of work functions and runs each of them once per call of `Finish`, in order, until
 * it returns true or throws.
 */
#include "engine/content/Loading.h"
#include "engine/content/Pending.h"

#include "engine/base/Static.h"
#include "engine/object/Callback.h"

namespace engine {

namespace {

Static<std::vector<std::function<bool()>>> pending;
Static<bool> isSpread = false;
BlockCount hurry;

} // namespace

void Pending::Add(std::function<bool()> work) { pending->push_back(std::move(work)); }

void Loading::SetSpread(bool spread) { isSpread = spread; }
bool Loading::IsSpread() { return isSpread; }

Block Loading::Hurry() { return Block(hurry); }
// The block counts only while loads are spread.
bool Loading::IsHurried() { return isSpread && hurry.Blocked(); }

void Loading::Finish() {
    std::vector<std::function<bool()>> later;
    // The list is emptied first, so that work which adds more work appends to a fresh list and not
    // to the one being walked.
    for (std::function<bool()>& work : std::exchange(*pending, {})) {
        // Work that throws counts as done, so it is logged once and not called again.
        bool isDone = true;
        try {
            isDone = work();
        } catch (...) {
            LogCaught(nullptr, "loading");
        }
        if (!isDone) later.push_back(std::move(work));
    }
    // Unfinished work goes before what was added meanwhile, which keeps the order of adding.
    pending->insert(pending->begin(), later.begin(), later.end());
}

} // namespace engine
