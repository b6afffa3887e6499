#pragma once

namespace Vask {

/// What stands in a block of a level's timeline: a spawn, or a container with an event.
class ILevelBlockElement {
public:
    ILevelBlockElement() = default;
    ILevelBlockElement(const ILevelBlockElement&) {}        // a copy is another element
    ILevelBlockElement& operator=(const ILevelBlockElement&) { return *this; }
    virtual ~ILevelBlockElement() = default;

    /// The same as long as the object lives, and different for any two.
    int GetInstanceID() const;

private:
    mutable int hashCode = 0;
};

} // namespace Vask
