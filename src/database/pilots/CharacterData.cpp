/*
 * Lists the fields of character records, lets one `portrait` in the source stand for several image
 * fields, and finds the entry that tells how a name is drawn in a language.
 */
#include "database/pilots/CharacterData.h"

#include "engine/content/Data.h"
#include "engine/content/Template.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"

namespace Vask {

using CharacterLabelData = CharacterData::CharacterLabelData;
FIELDS(CharacterLabelData, void, language, characterFont, useOutline, characterFontOutlineColor,
       characterFontOutlineStrength, useShadow, characterFontShadowColor, characterFontShadowPosition,
       characterFontSizes, characterFontOffsets, characterFontExtraSpaces, splitIndex)
FIELDS(CharacterData, DatabaseItem, characterIdentity, wingmanIdentity, portraitImage, portraitImageDialogue,
       portraitImagePowerUp, portraitImageZoom, portraitImageResults, characterNameMakroString, characterName,
       portraitDialogueObject, characterNicknameMakroString, characterBirthdayYear, characterBirthdayMonth,
       characterBirthdayDay, characterPilotclassMakroString, characterBattlereportMakroString,
       characterStoryMakroString, bannerColor, wingmanHindrance, characterLabelData, characterFontColor, useGradient,
       characterFontGradient, characterPortraitBoxColor)

void CharacterData::PrepareSource(engine::Data& source, engine::FieldReader&) {
    // Read before Remove takes the entry out, because the loop below still needs the value.
    const engine::Data portrait = source["portrait"];
    if (!source.IsMap() || !source.Remove("portrait")) return;
    // An image that the author gave is kept. With `portrait` and `portraitImageZoom` in the
    // source, the other four get the portrait.
    for (const char* use : {"portraitImage", "portraitImageDialogue", "portraitImagePowerUp", "portraitImageZoom", "portraitImageResults"})
        if (!source.Find(use)) source.Set(use, portrait);
}

// The first entry for the language wins. 0 can mean the first entry, no match or an empty list, so
// check that the list has entries before using it as an index.
int CharacterData::GetLabelDataIndex(Languages language) const {
    auto found = std::ranges::find(characterLabelData, language, &CharacterLabelData::language);
    return found == characterLabelData.end() ? 0 : int(found - characterLabelData.begin());
}

} // namespace Vask
