#pragma once

#include "wingmen/hindrances/Hindrance.h"

namespace Vask {

class Projectile;

/// The pilot's other self takes the stick: it fires at everybody, slowly, and steers the wrong way. For a player that is
/// sideways and up and down in turn; the computer mirrors the leader sideways. Ended early, it pays for the time saved.
class SchizophreniaHindrance : public Hindrance {
public:
    /// What becomes of a player's steering: 1 or -1 each.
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

    // Of a computer pilot.
    Ref<SceneObject> wingmanAnchor;
    Vec3 localAnchorPosition;           // where the formation had it
    Ref<Wingman> leader;
    float previousLeaderPosition = 0;   // x, on the battle area

    Ref<SceneObject> schizoArrowObject;
    float arrowTime = 0;                // seconds left
    float turnLeft = 0;                 // degrees that the effect has yet to turn
};

} // namespace Vask
