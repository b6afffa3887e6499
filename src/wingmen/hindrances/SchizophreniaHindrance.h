#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class Projectile;

/// The pilot's other self takes the stick: it fires at friend and foe, half as often as usual, and steers the wrong way. A
/// player's steering is inverted sideways and vertically in turn; a computer pilot mirrors the leader. The sooner this ends, the
/// higher the reward.
class SchizophreniaHindrance : public Hindrance {
public:
    /// Returns -1 for each axis on which a player's steering is inverted, otherwise 1.
    Vec2 Inversion() const { return inversion; }

    void Tick() override;

protected:
    void HindranceSpecificSetup(const Info& hindranceInfo) override;
    void NegativeEffect() override;
    void NegativeEffectCleanUp() override;
    void OnKilledWhileActive() override;
    void OnRespawnWhileActive() override { StartSchizophrenia(); }

private:
    void StartSchizophrenia();
    void TakeAnchor();
    void Invert(bool horizontal, bool vertical);
    void SchizoSwitch();
    void MirrorLeader();
    void FactionChange(Projectile* projectile);
    void ShowArrows();
    void UpdateArrows();

    WingmanData::HindranceInfoSchizo settings;
    bool schizoHorizontalSwitch = true;
    float schizoTimer = 0;              // seconds since the last call of SchizoSwitch, which inverts a player's other axis
    bool hasBeenKilled = false;         // after a death during the hindrance, it earns no reward for the rest of the level
    Vec2 inversion{1, 1};

    // The next four fields are only for computer pilots.
    Ref<SceneObject> wingmanAnchor;     // the pilot's place in the formation
    Vec3 localAnchorPosition;           // where `wingmanAnchor` was before the hindrance
    Ref<Wingman> leader;
    float previousLeaderPosition = 0;   // x, from the middle of the battle area

    Ref<SceneObject> schizoArrowObject;
    float arrowTime = 0;                // seconds until the arrows disappear
    float turnLeft = 0;                 // degrees that the hindrance's particles have yet to turn
};

} // namespace Vask
