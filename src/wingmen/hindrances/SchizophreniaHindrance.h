#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class Projectile;

/// The pilot's other self takes the stick: it fires at everybody, slowly, and steers the wrong way. A player's steering is
/// inverted sideways and vertically in turn; a computer pilot mirrors the leader. The sooner this ends, the higher the reward.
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
    float schizoTimer = 0;              // seconds since the last switch
    bool hasBeenKilled = false;         // in this level
    Vec2 inversion{1, 1};

    // Only for computer pilots.
    Ref<SceneObject> wingmanAnchor;
    Vec3 localAnchorPosition;           // the anchor's place in the formation before the hindrance
    Ref<Wingman> leader;
    float previousLeaderPosition = 0;   // x, from the middle of the battle area

    Ref<SceneObject> schizoArrowObject;
    float arrowTime = 0;                // seconds until the arrows disappear
    float turnLeft = 0;                 // degrees that the effect has yet to turn
};

} // namespace Vask
