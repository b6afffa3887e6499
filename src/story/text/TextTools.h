#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Gradient.h"
#include "engine/object/Asset.h"

#include <string>
#include <vector>

namespace Vask {

// For those who edit content. The game reads none of it.

/// Marks where fonts are to be exchanged.
class FontSwapperHelper : public Component {};

/// Looks of the game's texts, to be compared.
class TextVersionAsset : public engine::Asset {
public:
    struct TextEntries {
        std::string texttObjectName;
        bool hasGradient = false;
        engine::Gradient effectGradient;
        Color textColor;
        bool hasOutline = false;
        Color outlineColor;
        bool hasShadow = false;
        Color shadowColor;
    };
    struct TextInfo {
        std::string rootObjectName, rootObjectPath;
        std::vector<std::string> childObjectNames;
        std::vector<TextEntries> textEntries;
    };
    struct TextVersion {
        std::string textVersionID = "Version A";
        std::vector<TextInfo> systemInfos;
    };

    std::vector<TextVersion> textVersions;
};

} // namespace Vask
