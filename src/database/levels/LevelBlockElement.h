#pragma once

namespace Vask {

/// Base of what a level's timeline consists of: formations that fly in (SpawnUnitData), and events (EventDataContainer).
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
