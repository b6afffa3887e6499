#pragma once

#include "frontend/screens/campaign/DlcPromoScreenManager.h"

namespace Vask {

/// What the whole game has to offer, for those who have played the demo.
class DemoPromoManager : public DlcPromoScreenManager {
protected:
    DLC PromotedContent() const override { return DLC::BASE_GAME; }
    void Leave() override;
    /// A film rests meanwhile.
    void OnShoulder(const Ref<ClickArrow>& arrow) override;
};

} // namespace Vask
