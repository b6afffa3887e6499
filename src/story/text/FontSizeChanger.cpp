/*
 * Measures the best-fit size of each text, then fixes a whole group at the smallest size found so
 * far.
 */
#include "story/text/FontSizeChanger.h"

#include "core/VaskUtil.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"

namespace Vask {

using SameSizeTextElements = FontSizeChanger::SameSizeTextElements;
FIELDS(SameSizeTextElements, void, m_Elements)
FIELDS(FontSizeChanger, Component, m_SameSizeTextLists)

void FontSizeChanger::ResizeAll(float specialScale) {
    // Carries over from group to group: with a scale of 0.5, sizes 30 and 21 give 15 and 10, so
    // both texts get 10, and a later group that comes to 14 gets 10 too.
    int smallest = 666;
    for (SameSizeTextElements& group : m_SameSizeTextLists) {
        std::erase(group.m_Elements, nullptr);
        for (const Ref<engine::Text>& text : group.m_Elements) {
            text->bestFit = true;
            smallest = std::min(smallest, int(float(VaskUtil::GetBestFitFontSize(text.Get())) * specialScale));
        }
        for (const Ref<engine::Text>& text : group.m_Elements) {
            text->bestFit = false;
            text->fontSize = float(smallest);
        }
    }
}

} // namespace Vask
