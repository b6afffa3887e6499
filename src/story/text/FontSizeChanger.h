#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

/// Makes a table look even: all texts of a group get the same font size, the largest at which each of them fits.
class FontSizeChanger : public Component {
public:
    struct SameSizeTextElements {
        std::vector<Ref<engine::Text>> m_Elements;
    };

    std::vector<SameSizeTextElements> m_SameSizeTextLists;

    /// Multiplies all sizes by `specialScale`. No group gets larger letters than a group before it.
    void ResizeAll(float specialScale);
};

} // namespace Vask
