#pragma once

#include "core/Singleton.h"
#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace Vask {

/// Patterns, by the hashes of their names.
ENUM(Vibration,
     Dead = 2125956, SkybombWarmUp = -828248829, SkybombExplode = 1955511358, CamShakeWeak = 2124463279,
     CamShakeMedium = 1213545196, CamShakeStrong = 1399595534)

/// A designer's table of patterns, which writes the enumeration of their names. The running game does not use it.
class VibrationPatternHandler : public Singleton<VibrationPatternHandler> {
public:
    struct VibrationPattern {
        std::string m_Name;
        engine::Curve m_LeftLowFrequent = {};
        engine::Curve m_RightHighFrequent = {};
        float m_Duration = 1;           // seconds
        bool m_Interruptable = true;
        std::int32_t m_Hash = 0;        // of its name
    };
    std::vector<VibrationPattern> m_Patterns;

    /// Stores the patterns as they are now. Returns false if a name is there twice.
    bool Initialize();
    /// Returns the pattern as Initialize has stored it, or null.
    const VibrationPattern* GetVibrationPattern(Vibration vibration) const { return m_VibrationPatternDict.Find(std::int32_t(vibration)); }
    VibrationPattern* GetEntry(Vibration vibration);
    bool RemoveEntry(Vibration vibration);
    /// Adds a pattern for each name, or none at all if one name is empty.
    void AddEntry(const std::vector<std::string>& names);
    /// Writes the enumeration to "Scripts/Vibrations/Vibration" in the data folder.
    bool GenerateEnum();
    void ClearEverything();

private:
    engine::OrderedMap<std::int32_t, VibrationPattern> m_VibrationPatternDict;
};

} // namespace Vask
