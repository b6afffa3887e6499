/*
 * Declares the score calculator to the engine, with no fields listed.
 */
#include "save/ScoreCalculator.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(ScoreCalculator, UpdateBaseMono)

} // namespace Vask
