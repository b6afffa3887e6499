#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"

#include <vector>

namespace engine { class Text; }

namespace Vask {

/// A line of advice on the loading screen.
class RandomLoadingHint : public Component {
public:
    Ref<engine::Text> m_Text;
    Ref<SceneObject> m_Plate;           // behind the text
    std::vector<TextKey> m_LoadingHintMakrosGeneral, m_LoadingHintMakrosAlly, m_LoadingHintMakrosAxis;

    /// Shows a random hint, either a general one or one for this side.
    void SetNewRandomText(CampaignFaction faction);
    void HideRandomHint();
};

} // namespace Vask
