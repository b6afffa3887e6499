#pragma once

#include "core/time/VaskTime.h"
#include "core/types/ComponentTypes.h"

namespace engine {
class Image;
class RectTransform;
}

namespace Vask {

class AnchorUIToGameObject;

/// A gauge over a unit, with a marker at the end of its filling: half round, or a straight bar. The templates are
/// Prefabs/UI/ProgressBar_Round and ProgressBar_Straight.
class ProgressBarRound : public Component {
public:
    enum class ProgressBarRoundState : std::uint8_t { INACTIVE, INCREASING, ACTIVE, DECREASING };

    Ref<engine::Image> progressBar;
    Ref<engine::RectTransform> barMarker;           // may be null
    Ref<AnchorUIToGameObject> anchorComponent;
    Vec3 scaling{0.5f};                             // its full size
    bool isHalfRound = true;
    const VaskTimeInformation* timeRef = &VaskTime::gameUITimeInfo;
    ProgressBarRoundState state = ProgressBarRoundState::INACTIVE;

    /// Shows the gauge. It grows, and later shrinks, within `seconds`.
    void Activate(SceneObject* anchor, Vec3 anchorOffset, float initialValue, float seconds, bool isBackgroundObject);
    void UpdateFillAmount(float newFillAmount);
    void HideBar(bool instant);
    bool IsInactive() const { return state == ProgressBarRoundState::INACTIVE; }

    void Tick() override;

private:
    float rescaleDuration = 0;
    float size = 0;                                 // 0 to 1
};

} // namespace Vask
