#pragma once

#include "core/Singleton.h"
#include "engine/base/Curve.h"
#include "engine/base/OrderedMap.h"

#include <string>
#include <vector>

namespace Vask {

/// The hashes of the patterns' names.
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

    /// Notes the patterns as they are now. False when a name is there twice.
    bool Initialize();
    /// As it was noted; null when there is none.
    const VibrationPattern* GetVibrationPattern(Vibration vibration) const { return m_VibrationPatternDict.Find(std::int32_t(vibration)); }
    VibrationPattern* GetEntry(Vibration vibration);
    bool RemoveEntry(Vibration vibration);
    /// None of them when one is empty.
    void AddEntry(const std::vector<std::string>& names);
    /// Into "Scripts/Vibrations/Vibration" below the data folder.
    bool GenerateEnum();
    void ClearEverything();

private:
    engine::OrderedMap<std::int32_t, VibrationPattern> m_VibrationPatternDict;
};

} // namespace Vask
