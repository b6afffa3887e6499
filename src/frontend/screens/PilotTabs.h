#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "engine/object/Callback.h"

namespace Vask {

class ClickButton;
class MenuSelectableWithController;

/// The faces of a campaign's pilots between two arrows, which do what the shoulder buttons do. Each face knows its pilot from
/// its PortraitChanger.
class PilotTabs : public Component {
public:
    using Step = engine::Callback<void()>;

    Ref<ClickButton> m_Previous, m_Next;

    std::vector<Ref<MenuSelectableWithController>> m_Characters;

    /// Only the first call counts.
    void Initialize(const engine::Callback<void(int)>& choose, const Step& previous, const Step& next);
    /// Call it when the screen opens. Shows the pilots of the chosen campaign and, in the main menu, which player flies whom.
    void Refresh();
    /// With -1 none is selected.
    void Select(int index);
    /// Returns the index of the tab `step` places further, wrapping around at both ends.
    int Beside(int index, int step) const { return (index + step + Count()) % Count(); }
    int Count() const { return int(m_Characters.size()); }
    WINGMAN_NAME PilotOf(int index) const;
    /// Does what an arrow does: -1 for the previous pilot, 1 for the next.
    void Turn(int side) const { side < 0 ? previous() : next(); }

private:
    Step previous, next;
};

} // namespace Vask
