#pragma once

#include "engine/base/Static.h"

#include <optional>
#include <string_view>
#include <vector>

namespace Vask {

class AircraftData;
class Wingman;
enum class SkillLabel : std::int32_t;
enum class WINGMAN_NAME : std::int32_t;

struct LearnedSkill {
    SkillLabel label;
    int rank;           // from 1
};

/// Skills that pilots have on loan, for those who try them out. The profile never hears of them.
class SkillTrial {
public:
    enum class Squad : std::uint8_t {
        Nothing,
        ByLevel,        // what a player would have bought by then, most of it for whom they fly
        WholeTrees,
    };
    struct Loan {
        std::optional<WINGMAN_NAME> pilot;      // none: the first player
        std::optional<SkillLabel> label;        // none: the pilot's whole tree
        int rank = 0;                           // 0: the highest
    };

    static engine::Static<SkillTrial> current;

    Squad squad = Squad::Nothing;
    std::vector<Loan> loans;

    /// "none", "level", "all", or a list such as "stealth,dash:1,harlan=all,ivra=repair". False for what it does not know.
    bool Read(std::string_view text);
    /// Of an aircraft that has this one in the profile: by level, at least what the crates have brought by then.
    int AircraftQuality(int inProfile) const;
    /// For the first player: the one that was asked for, or what the last boss would have left by this level. Null for their own.
    AircraftData* NewestAircraft() const;
    /// Adds to what this one has learned.
    void Lend(const Wingman& wingman, std::vector<LearnedSkill>& learned) const;
};

} // namespace Vask
