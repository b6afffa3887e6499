#pragma once

#include "frontend/screens/info/InstructionElement.h"

namespace Vask {

/// Teaches how to fly. Every platform shows the pages in m_MobileElement. Those in m_PS4Element to m_PCElement appear only if
/// ButtonSwapManager::m_ForceIt is set, for trying out how the game looks on one of these platforms.
class InstructionsScreenManager : public PagedScreen {
public:
    Ref<InstructionElement> m_VariousInfo;          // if set, all platforms show these pages, and not those below
    Ref<InstructionElement> m_MobileElement, m_PS4Element, m_XBoxOneElement, m_SwitchElement, m_PCElement;

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
};

} // namespace Vask
