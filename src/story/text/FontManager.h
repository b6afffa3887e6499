#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// Tells the texts that they may need another font.
class FontManager : public Component {
public:
    engine::Event<> onFontSwitch;

    void SwitchFonts() { onFontSwitch(); }
};

} // namespace Vask
