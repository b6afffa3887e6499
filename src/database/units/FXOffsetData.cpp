/*
 * Lists the fields of FXOffsetData by name; IngameAnchor, found during unit setup, is left out.
 */
#include "database/units/FXOffsetData.h"

#include "core/types/SkillTypes.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(FXOffsetData, void, offset, radius, fxVisualCount, isDonut, innerRadius, fxOffsetType, customAnchor,
       anchorString, anchorPathTiles, animatedAnchor)

} // namespace Vask
