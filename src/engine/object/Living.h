#pragma once

#include <cstdint>
#include <string>

namespace engine {

/// Whatever can die while others still hold it: objects, components, assets, and plain helpers that listen to events.
/// Dying and being freed are two moments: from Die() on every Ref reads as none, the memory follows later.
class Living {
public:
    Living();
    Living(const Living&) : Living() {}
    Living& operator=(const Living&) { return *this; }
    virtual ~Living();

    bool IsAlive() const { return generations[slot] == generation; }

    /// A stable text for messages, such as "Wing (Weapon)".
    virtual std::string Describe() const;

protected:
    void Die();

private:
    friend class AnyRef;
    friend class Cloner;

    // Even while the owner lives, odd from its death until its memory goes, then the next even number.
    static std::uint32_t* generations;

    std::uint32_t slot;
    std::uint32_t generation;
    Living* copy = nullptr;     // while its tree is being copied
};

/// The part of a reference that does not depend on its type.
class AnyRef {
public:
    explicit operator bool() const { return Living::generations[slot] == generation; }

    /// True while the object's memory is still there, alive or not.
    bool IsReachable() const { return Living::generations[slot] - generation <= 1; }

    /// Who is meant, not whether it lives: a reference to a dead object still finds its own entry in a list.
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
    std::uint32_t generation = 2;
};

/// For messages.
inline void AppendText(std::string& out, const Living& who) { out += who.Describe(); }

} // namespace engine
