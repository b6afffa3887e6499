/*
 * Picks a loading hint at random from the general list and the list of one side, and writes it
 * into the text on the loading screen. Showing and hiding work through the text's colour and the
 * plate's active state, so a call that shows a hint also undoes an earlier hide. The text has to
 * be set, while the plate may be null.
 */
#include "flow/loading/RandomLoadingHint.h"

#include "core/VaskUtil.h"
#include "core/constants/Drops.h"
#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "engine/ui/Text.h"
#include "flow/game/GlobalController.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(RandomLoadingHint, Component, m_Text, m_Plate, m_LoadingHintMakrosGeneral, m_LoadingHintMakrosAlly, m_LoadingHintMakrosAxis)

void RandomLoadingHint::SetNewRandomText(CampaignFaction faction) {
    const std::vector<TextKey>& general = m_LoadingHintMakrosGeneral;
    const std::vector<TextKey>& ofSide = faction == CampaignFaction::AXIS ? m_LoadingHintMakrosAxis : m_LoadingHintMakrosAlly;
    const std::size_t count = general.size() + ofSide.size();
    if (count == 0) return HideRandomHint();

    // The index runs over both lists as if they were one, so it has to stay below count. With 5
    // general hints and 3 of the side, index 6 gives ofSide[1].
    const std::size_t index = std::size_t(engine::Random::Looks().Int(0, int(count)));
    const TextKey& key = index < general.size() ? general[index] : ofSide[index - general.size()];
    const std::string medals = engine::ToText(GameConstants::Drops::BIG_MEDAL_COLLECT_VALUE);
    m_Text->text = Language::Get("T_HINT") + ": " + Language::GetStringWithParams(key, {{"BIGMEDALVALUE", medals}});
    m_Text->color = VaskUtil::Color_White;
    if (m_Plate) m_Plate->SetActive(true);
    Ref global = GlobalController::Instance();
    if (global && global->textAdjustmentManager) global->textAdjustmentManager->UpdateText(m_Text.Get(), false, true);
}

void RandomLoadingHint::HideRandomHint() {
    m_Text->color = VaskUtil::Invisible_Color;
    if (m_Plate) m_Plate->SetActive(false);
}

} // namespace Vask
