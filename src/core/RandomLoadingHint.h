#pragma once

#include "core/CoreTypes.h"
#include "core/EngineTypes.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

/// A line of advice on the loading screen.
class RandomLoadingHint : public engine::Component {
public:
    Ref<engine::Text> m_Text;
    std::vector<TextKey> m_LoadingHintMakrosGeneral, m_LoadingHintMakrosAlly, m_LoadingHintMakrosAxis;

    /// One for everybody, or one for this side.
    void SetNewRandomText(CampaignFaction faction);
    void HideRandomHint();
};

} // namespace Vask
