/*
 * Gives every Living object a slot in one table of generations, against which references check
 * whether their object still lives. A new slot starts at 0, Die() makes it 1, and the destructor
 * makes it 2, which the next object in that slot takes over. Freed slots are used again before the
 * table grows.
 */
#include "engine/object/Living.h"

#include "engine/base/Log.h"
#include "engine/object/Ref.h"

#include <cxxabi.h>
#include <cstdlib>
#include <memory>
#include <stdexcept>
#include <thread>
#include <vector>

namespace engine {

namespace {

// Serves as the table until the first object exists: an empty reference, slot 0 with generation 2,
// finds 0 here and is null.
std::uint32_t firstGeneration = 0;

// A slot for every Living object. Refs read the table through Living::generations.
struct Slots {
    std::vector<std::uint32_t> generations{0};
    std::vector<Living*> owners{nullptr};
    std::vector<std::uint32_t> free;
};

// Never destroyed: objects with static lifetime may die after everything else.
Slots& AllSlots() {
    static Slots* slots = new Slots;
    return *slots;
}

// There is no lock, so only the game's own thread may change the table.
Slots& SlotsToChange() {
    static const std::thread::id owner = std::this_thread::get_id();
    if (std::this_thread::get_id() != owner) LogError("An object, component or asset was created or destroyed outside the game's own thread");
    return AllSlots();
}

} // namespace

std::uint32_t* Living::generations = &firstGeneration;

Living::Living() {
    Slots& slots = SlotsToChange();
    if (slots.free.empty()) {
        slot = std::uint32_t(slots.generations.size());
        slots.generations.push_back(0);
        slots.owners.push_back(this);
        // push_back may have moved the numbers, and references read them through this pointer.
        generations = slots.generations.data();
    } else {
        slot = slots.free.back();
        slots.free.pop_back();
        slots.owners[slot] = this;
    }
    generation = generations[slot];
}

Living::~Living() {
    Slots& slots = SlotsToChange();
    // Counts from the object's own generation, so the result is the same whether or not Die() came
    // first.
    generations[slot] = generation + 2;
    slots.owners[slot] = nullptr;
    slots.free.push_back(slot);
}

void Living::Die() { generations[slot] = generation + 1; }

std::string TypeName(const std::type_info& type) {
    std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    std::string text = name ? name.get() : type.name();
    return text.substr(text.rfind("::") == std::string::npos ? 0 : text.rfind("::") + 2);
}

std::string Living::Describe() const { return TypeName(typeid(*this)); }

Living* AnyRef::Owner() const { return *this ? AllSlots().owners[slot] : nullptr; }

void ThrowNone(const std::type_info& wanted) { throw std::runtime_error("a null Ref<" + TypeName(wanted) + "> was used"); }

} // namespace engine
