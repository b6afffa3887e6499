#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Sprite;
}

namespace Vask {

class CloudSpace;

/// Previews a mix and a density of clouds before a level uses them. The clouds show in the CloudSpace on the same object, a patch
/// of sky as large as the view.
class CloudTemplateGenerator : public Component {
public:
    int m_AnchorCount = 0;
    float m_OrthographicSize = 8;
    float m_AspectWidth = 16, m_AspectHeight = 9;
    Ref<engine::Sprite> m_CloudBig, m_CloudMed, m_CloudSmall, m_CloudTiny;
    float m_PercentageBig = 0, m_PercentageMed = 0, m_PercentageSmall = 0, m_PercentageTiny = 0;
    float m_NewDensity = 100;                   // percentage of the preview's clouds that show
    float m_MinAlpha = 1, m_MaxAlpha = 1;
    float m_MinSize = 1, m_MaxSize = 1;

    std::vector<Ref<SceneObject>> tmpVisibleAnchor;     // clouds of the last preview

    /// Gives a cloud space new random anchors: the places for its clouds. Null means the cloud space on the same object.
    void GenerateGrid(CloudSpace* cloudSpace = nullptr) const;
    /// Shows a cloud at each anchor, in place of the last preview.
    void MakeAnchorVisible();
    /// Shows this percentage of the preview's clouds, with new sizes and opacities. Below 0 the last percentage stays.
    void SetDensity(float forceDensity);
    /// Does nothing: a preview stays until the next one is made.
    void DeleteVisibleAnchor() {}
};

} // namespace Vask
