#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/SceneObject.h"

#include <string_view>

namespace engine { class Text; }

namespace Vask {

/// A picture that explains the mission of a level, with its texts.
class HintScreen : public Component {
public:
    TextKey hintScreenHeadlineMakro, hintScreenSubTitleMakro, hintScreenDescriptionMakro;
    // From where the frame has its texts.
    Vec3 hintHeadlineOffset, hintSubTitleOffset, hintDescOffset;
    bool hasHeadline = true;
    bool hasSubTitle = true;
    bool hasDescription = true;
};

/// The frame around it on the loading screen.
class HintScreenHandler : public Component {
public:
    Ref<engine::Text> hintScreenHeader, hintScreenSubTitle, hintScreenDesc;
    Vec3 defaultHeaderPosition, defaultSubTitlePosition, defaultDescPosition;
    Ref<SceneObject> hintScreenImageHolder;
    Ref<HintScreen> currentHintScreen;

    /// Shows the hint screen of this resource, or nothing and gives false when there is none.
    bool SetupHint(std::string_view hintObjectPath);
    void CleanUp();
};

} // namespace Vask
