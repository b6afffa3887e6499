/*
 * Lists the fields of a vibration curve and lets content write it in a short form.
 */
#include "database/VibrationCurve.h"

#include "engine/content/Data.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(VibrationCurve, void, HighAmplitude, HighFrequency, LowAmplitude, LowFrequency)

void VibrationCurve::PrepareSource(engine::Data& source, engine::FieldReader&) {
    // A plain list serves as both amplitudes; the frequencies are left out.
    if (source.IsList()) source = engine::Data::Map{{"HighAmplitude", source}, {"LowAmplitude", source}};
}

} // namespace Vask
