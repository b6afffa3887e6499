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
    // Added to the default places of the texts.
    Vec3 hintHeadlineOffset, hintSubTitleOffset, hintDescOffset;
    bool hasHeadline = true;
    bool hasSubTitle = true;
    bool hasDescription = true;
};

/// The frame around a HintScreen on the loading screen.
class HintScreenHandler : public Component {
public:
    Ref<engine::Text> hintScreenHeader, hintScreenSubTitle, hintScreenDesc;
    Vec3 defaultHeaderPosition, defaultSubTitlePosition, defaultDescPosition;
    Ref<SceneObject> hintScreenImageHolder;
    Ref<HintScreen> currentHintScreen;

    /// Shows the hint screen of this resource. Returns false, and shows nothing, if there is none.
    bool SetupHint(std::string_view hintObjectPath);
    void CleanUp();
};

} // namespace Vask
