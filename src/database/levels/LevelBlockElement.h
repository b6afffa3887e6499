#pragma once

namespace Vask {

/// What stands in a block of a level's timeline: a spawn, or a container with an event.
class ILevelBlockElement {
public:
    ILevelBlockElement() = default;
    ILevelBlockElement(const ILevelBlockElement&) {}        // a copy gets another instance ID
    ILevelBlockElement& operator=(const ILevelBlockElement&) { return *this; }
    virtual ~ILevelBlockElement() = default;

    /// Returns a number that no other element has. It never changes.
    int GetInstanceID() const;

private:
    mutable int hashCode = 0;
};

} // namespace Vask
