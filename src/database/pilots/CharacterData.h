#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/SaveTypes.h"
#include "core/types/WingmanTypes.h"
#include "database/DatabaseItem.h"
#include "engine/base/Gradient.h"

#include <array>
#include <vector>

namespace engine {
class Data;
class FieldReader;
class Sprite;
class Template;
}

namespace Vask {

/// A character of the story: a pilot, a general, somebody who flies a boss.
class CharacterData : public DatabaseItem {
public:
    /// How the character's name is drawn in one language.
    struct CharacterLabelData {
        Languages language = Languages::ENGLISH;
        std::string characterFont;                      // a font's name
        bool useOutline = true;
        Color characterFontOutlineColor{1, 0, 0, 1};
        int characterFontOutlineStrength = 2;
        bool useShadow = true;
        Color characterFontShadowColor{0, 0, 0, 1};
        Vec2 characterFontShadowPosition{8, 8};
        std::array<int, 2> characterFontSizes{140, 180};    // of the name's two lines
        std::array<Vec2, 2> characterFontOffsets;
        int characterFontExtraSpaces = 0;
        int splitIndex = 0;
    };

    CharacterIdentity characterIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    WINGMAN_NAME wingmanIdentity = WINGMAN_NAME::_MAX;  // _MAX for those who are not pilots
    Ref<engine::Sprite> portraitImage;
    Ref<engine::Sprite> portraitImageDialogue;
    Ref<engine::Sprite> portraitImagePowerUp;
    Ref<engine::Sprite> portraitImageZoom;
    Ref<engine::Sprite> portraitImageResults;
    TextKey characterNameMakroString;
    std::string characterName;
    Ref<engine::Template> portraitDialogueObject;
    TextKey characterNicknameMakroString;
    int characterBirthdayYear = 1978;
    int characterBirthdayMonth = 4;
    int characterBirthdayDay = 20;
    TextKey characterPilotclassMakroString;
    TextKey characterBattlereportMakroString;
    TextKey characterStoryMakroString;
    Color bannerColor;
    HINDRANCE_TYPE wingmanHindrance = HINDRANCE_TYPE::POISONED;
    std::vector<CharacterLabelData> characterLabelData;
    Color characterFontColor;
    bool useGradient = false;
    engine::Gradient characterFontGradient;
    Color characterPortraitBoxColor;

    /// Returns the index of the language's entry in `characterLabelData`, or 0 if there is none.
    int GetLabelDataIndex(Languages language) const;

    /// Called by the builder. Uses `portrait`, if authors write it, for all portrait images that are not given.
    static void PrepareSource(engine::Data& source, engine::FieldReader& reader);
};

} // namespace Vask
