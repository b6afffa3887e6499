#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Enum.h"

#include <string>
#include <vector>

namespace engine {
class Image;
class RectTransform;
class Sprite;
}

namespace Vask {

class Boss;
class HealthHandler;

ENUM(MultiBarOrientation, LEFT, RIGHT, CENTER)

/// The health of a boss in one bar, or in several bars, each for some of its units.
class HUD_BossIndicator : public Component {
public:
    /// One of several bars. Its template has children "Bar_Icon" and "Bar_Foreground".
    struct MultipleBossBar {
        Ref<engine::RectTransform> templateBar;
        Ref<engine::RectTransform> rectTransform;               // the template for the first bar made from it, else a copy
        Ref<engine::Image> progressBar;
        Ref<engine::Image> multiBarIcon;
        std::string barIdentity;
        std::vector<Ref<HealthHandler>> referenceHealthHandlers;
    };

    Ref<engine::Image> missionProgressBar;                      // the filled part of the single bar
    Ref<engine::RectTransform> singleBossBar, multiBossBar;
    Ref<engine::RectTransform> multiBarTemplateLeft, multiBarTemplateRight, multiBarTemplateCenter;

    /// Shows the health of this boss in the single bar.
    void Initialize(Boss* boss);
    void UseSingleBar();

    /// Adds a bar for the total health of these units. UseMultiBars or UseSpecificMultiBars shows it.
    void SetupMultiBar(MultiBarOrientation barOrientation, engine::Sprite* barIcon, std::string barIdentity,
                       std::vector<Ref<HealthHandler>> referenceHealthHandlers);
    void UseMultiBars();
    /// Shows the single bar, and those of the several bars that have these identities. With an empty list, the several bars stay
    /// as they are. From then on, the single bar no longer follows the health.
    void UseSpecificMultiBars(const std::vector<std::string>& barIdentities);

    /// 0 to 1.
    void SetBossHealthIndicator(float percent);
    static void SetBossHealthIndicator(engine::Image& progressBar, const std::vector<Ref<HealthHandler>>& healthHandlers);

    void Tick() override;

private:
    void ShowBars(bool single, bool multiple);

    Ref<Boss> bossRef;
    std::vector<MultipleBossBar> multiBars;
    bool useMultiBar = false;
};

} // namespace Vask
