/*
 * Chooses one set of instruction pages and switches off the others. This happens in Initialize
 * because PagedScreen works with m_ElementToUse as soon as the screen opens.
 */
#include "frontend/screens/info/InstructionsScreenManager.h"

#include "engine/object/Fields.h"
#include "input/ButtonSwapManager.h"

namespace Vask {

FIELDS(InstructionsScreenManager, PagedScreen, m_VariousInfo, m_MobileElement, m_PS4Element, m_XBoxOneElement, m_SwitchElement, m_PCElement)

void InstructionsScreenManager::Initialize(bool forceReinitialize, const MenuTagReference* tagReference) {
    PagedScreen::Initialize(forceReinitialize, tagReference);
    // The order must match the values of m_ForcePlattform, which serves as the index.
    const Ref<InstructionElement> byPlatform[] = {m_PS4Element, m_XBoxOneElement, m_SwitchElement, m_PCElement, m_MobileElement};
    Ref prompts = ButtonSwapManager::Instance();
    const Ref<InstructionElement> forced = prompts && prompts->m_ForceIt ? byPlatform[int(prompts->m_ForcePlattform)] : nullptr;
    // A forced platform without pages of its own falls back to m_MobileElement.
    m_ElementToUse = m_VariousInfo ? m_VariousInfo : forced ? forced : m_MobileElement;
    for (const Ref<InstructionElement>& element : byPlatform)
        if (element) element->object->SetActive(element == m_ElementToUse);
}

} // namespace Vask
