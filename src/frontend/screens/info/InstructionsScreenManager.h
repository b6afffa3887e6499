#pragma once

#include "frontend/screens/info/InstructionElement.h"

namespace Vask {

/// How to fly. Each platform may have pages of its own, but the game's content has one set for all, in m_MobileElement.
class InstructionsScreenManager : public PagedScreen {
public:
    Ref<InstructionElement> m_VariousInfo;          // for all platforms; if set, the others are not used
    Ref<InstructionElement> m_MobileElement, m_PS4Element, m_XBoxOneElement, m_SwitchElement, m_PCElement;

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
};

} // namespace Vask
