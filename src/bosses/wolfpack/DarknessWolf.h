#pragma once

#include "bosses/wolfpack/Wolf.h"
#include "core/types/CoreTypes.h"
#include "skills/tools/Changes.h"

#include <deque>
#include <map>

namespace Vask {

class PlayerAircraft;
class Projectile;
class WolfEye;

/// Wanders about in phase 1, hovers in phase 3, and now and then brings the night. Its eye marks players who move or fire in the
/// dark. When the light comes back, missiles hit the marked players.
class DarknessWolf final : public Wolf {
public:
    DarknessWolf(Boss_WolfPack& boss, const WolfParts& parts, std::vector<Ref<BossWeapon>> weapons, std::vector<Ref<BossWeapon>> judgementWeapons);

    Ref<WolfEye> wolfEye;
    bool externalDarknessTrigger = false;       // set by the alpha: the wolf begins a night as soon as it can

    bool IsNight() const { return isNight; }
    /// Whether moving and firing is punished by now. A night begins with a warning.
    bool IsJudging() const { return isJudging; }
    /// Ends the night and undoes all its effects. Does nothing by day.
    void EndNight();

    void JoinNight(Changes& until) override { Hide(until); }

protected:
    void Arrive() override;
    void Fight(float deltaTime) override;

private:
    /// A gun whose missiles hit only one pilot.
    struct Judge : engine::Living {
        WINGMAN_NAME convict{};
        Ref<BossWeapon> weapon;

        void Sentence(Projectile* missile);
    };

    void Wander(float deltaTime);
    Routine Night();
    void BeginNight();
    void WatchPlayers();
    bool HasMoved(const PlayerAircraft* player) const;          // since the last look
    void LookForOffenders(bool looksForMovement);
    void SpareTheOthers();
    void Punish();
    void DisableJudgementWeapons();

    std::deque<Judge> personalJudgment;
    std::map<const PlayerAircraft*, Vec2> wingmanChecks;        // each player's position at the last look
    std::vector<Ref<PlayerAircraft>> targetsForPunishment;
    RoutineHandle night;
    // The night's effects. `darkness` ends when the light comes back, `spell` a second later, after the punishment.
    Changes darkness, spell;
    bool isNight = false, isJudging = false;
    float actionTimer = 0;                      // seconds since the wolf began to wander
    float accelerationTimer = 0;
    bool strafeUp = false, strafeRight = false;
};

} // namespace Vask
