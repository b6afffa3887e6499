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

/// Skills lent to pilots for trying them out, by the options `--skills` and `--level`. The profile is not changed.
class SkillTrial {
public:
    enum class Squad : std::uint8_t {
        Nothing,
        ByLevel,        // what a player would have bought by this level, mostly for the pilot whom they fly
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

    /// Reads "none", "level", "all", or a list such as "stealth,dash:1,harlan=all,ivra=repair". False for an unknown name.
    bool Read(std::string_view text);
    /// Returns an aircraft's quality: `inProfile`, or with ByLevel at least what crates would have brought by this level.
    int AircraftQuality(int inProfile) const;
    /// Returns the first player's aircraft: the one asked for by `--aircraft`, or with ByLevel the one that the
    /// last boss would have dropped. Null to keep the player's own.
    AircraftData* NewestAircraft() const;
    /// Adds the skills that are lent to this wingman.
    void Lend(const Wingman& wingman, std::vector<LearnedSkill>& learned) const;
};

} // namespace Vask
