#pragma once

#include "core/Singleton.h"
#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace Vask {

/// The names of vibration patterns. Each value is the hash of the name.
ENUM(Vibration,
     Dead = 2125956, SkybombWarmUp = -828248829, SkybombExplode = 1955511358, CamShakeWeak = 2124463279,
     CamShakeMedium = 1213545196, CamShakeStrong = 1399595534)

/// A table in which designers keep vibration patterns. GenerateEnum writes an enumeration of their names to a file. The running
/// game does not use the table.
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

    /// Copies `m_Patterns` for GetVibrationPattern. Returns false if two patterns have the same name.
    bool Initialize();
    /// Returns the pattern as it was when Initialize copied it, or null.
    const VibrationPattern* GetVibrationPattern(Vibration vibration) const { return m_VibrationPatternDict.Find(std::int32_t(vibration)); }
    VibrationPattern* GetEntry(Vibration vibration);
    bool RemoveEntry(Vibration vibration);
    /// Adds a pattern for each name, or none at all if one name is empty.
    void AddEntry(const std::vector<std::string>& names);
    /// Writes the enumeration of the names to "Scripts/Vibrations/Vibration" in the data folder.
    bool GenerateEnum();
    void ClearEverything();

private:
    engine::OrderedMap<std::int32_t, VibrationPattern> m_VibrationPatternDict;
};

} // namespace Vask
