#pragma once

#include "engine/object/Component.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

/// A label of the menu that opens a screen.
class MenuTag : public engine::Component {
public:
    std::vector<engine::Ref<engine::Text>> m_Texts;

    /// Shows its texts in the size that all tags share, in one line.
    void Resize();
};

} // namespace Vask
