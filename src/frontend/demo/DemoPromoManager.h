#pragma once

#include "frontend/screens/campaign/DlcPromoScreenManager.h"

namespace Vask {

/// Shows what the full game offers, after the demo's level or from its menu.
class DemoPromoManager : public DlcPromoScreenManager {
protected:
    DLC PromotedContent() const override { return DLC::BASE_GAME; }
    void Leave() override;
    /// A shoulder button also pauses the film, before it turns to the previous or next picture.
    void OnShoulder(const Ref<ClickArrow>& arrow) override;
};

} // namespace Vask
