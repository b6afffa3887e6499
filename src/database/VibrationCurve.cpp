#include "database/VibrationCurve.h"

#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VibrationCurve, void, HighAmplitude, HighFrequency, LowAmplitude, LowFrequency)

} // namespace Vask
