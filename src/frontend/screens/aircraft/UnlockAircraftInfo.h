#pragma once

#include "database/DatabaseOrganizer.h"
#include "frontend/widgets/ConfirmPopup.h"

namespace engine {
class Graphic;
class Image;
}

namespace Vask {

class ClickButton;

/// Shows the picture of a locked aircraft and how to unlock it. After `ShowTeaser(false)`, shows the aircraft itself instead, as
/// a camera sees it.
class AircraftPreviewDisplayElement : public Component {
public:
    Ref<engine::Graphic> m_RenderTexture;       // what the camera sees; may be null
    Ref<engine::Image> m_TeaserImage;
    Ref<engine::Text> m_UnlockHintText;

    void SetTeaserImage(engine::Sprite* teaser, std::string_view unlockMakro, CharacterIdentity bossIdentity);
    void ShowTeaser(bool showTeaser);
};

/// Tells which boss to defeat for a locked aircraft.
class UnlockAircraftInfo : public ConfirmPopup {
public:
    Ref<AircraftPreviewDisplayElement> m_Display;
    Ref<ClickButton> m_ClickButtonBack;
    Color m_TextHighlightColor;

    void Initialize() override;
    void FillWithInfo(const DatabaseOrganizer::AbstractAircraftData& abstractData);
    bool FadeIn(bool skipDelay = false, bool skipShownCheck = false, float duration = -1) override;
    bool FadeOut(bool skipDelay = false, bool force = false) override;
    void ClickFadeOut() { FadeOut(); }

private:
    void OnLastInputChanged(InputType newInputType);
};

} // namespace Vask
