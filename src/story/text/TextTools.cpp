/*
 * Names the fields of TextVersionAsset and its nested records to the engine, from the look of a
 * single text up to the list of versions; FontSwapperHelper has no fields to name.
 */
#include "story/text/TextTools.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FontSwapperHelper, Component)

using TextEntries = TextVersionAsset::TextEntries;
FIELDS(TextEntries, void, texttObjectName, hasGradient, effectGradient, textColor, hasOutline, outlineColor, hasShadow, shadowColor)
using TextInfo = TextVersionAsset::TextInfo;
FIELDS(TextInfo, void, rootObjectName, rootObjectPath, childObjectNames, textEntries)
using TextVersion = TextVersionAsset::TextVersion;
FIELDS(TextVersion, void, textVersionID, systemInfos)
FIELDS(TextVersionAsset, engine::Asset, textVersions)

} // namespace Vask
