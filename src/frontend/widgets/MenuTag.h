#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

/// A label of the menu that opens a screen.
class MenuTag : public Component {
public:
    std::vector<Ref<engine::Text>> m_Texts;

    /// Shows its texts in the size that all tags share, in one line.
    void Resize();
};

} // namespace Vask
