#pragma once

#include <cstdint>
#include <string>

namespace engine {

/// The base of all that a Ref can point to: objects, components, assets, and plain helpers that listen to events.
/// After Die() every Ref to the object is null, though its memory may be freed much later.
class Living {
public:
    Living();
    Living(const Living&) : Living() {}
    Living& operator=(const Living&) { return *this; }
    virtual ~Living();

    bool IsAlive() const { return generations[slot] == generation; }

    /// Returns a text for messages, such as "Wing (Weapon)".
    virtual std::string Describe() const;

protected:
    void Die();

private:
    friend class AnyRef;
    friend class Cloner;

    // Each object has a slot in this table. The number there is even while the object lives, and odd once it is dead. When the
    // memory of the object is freed, the slot gets the next even number, for a new object.
    static std::uint32_t* generations;

    std::uint32_t slot;
    std::uint32_t generation;
    Living* copy = nullptr;     // of this object; null unless Instantiate is at work
};

/// The part of a reference that does not depend on its type.
class AnyRef {
public:
    explicit operator bool() const { return Living::generations[slot] == generation; }

    /// True while the object's memory is still there, alive or not.
    bool IsReachable() const { return Living::generations[slot] - generation <= 1; }

    /// Compares the objects, dead or alive, so that a reference to a dead object can still be found in a list.
    friend bool operator==(const AnyRef& a, const AnyRef& b) { return a.slot == b.slot && a.generation == b.generation; }
    friend auto operator<=>(const AnyRef& a, const AnyRef& b) { return a.Key() <=> b.Key(); }
    std::uint64_t Key() const { return std::uint64_t(slot) << 32 | generation; }

    /// The living object behind the reference, or null.
    Living* Owner() const;

protected:
    AnyRef() = default;
    explicit AnyRef(const Living* owner) {
        if (owner) {
            slot = owner->slot;
            generation = owner->generation;
        }
    }

private:
    std::uint32_t slot = 0;       // slot 0 belongs to nobody
    std::uint32_t generation = 2; // slot 0 stays at 0, so a new reference is null
};

/// Lets LogError and ToText take objects.
inline void AppendText(std::string& out, const Living& who) { out += who.Describe(); }

} // namespace engine
