#pragma once

#include "audio/HeldSound.h"
#include "bosses/ship/AnchorSegment.h"
#include "units/VaskModularUnit.h"
#include "units/health/DamageInfo.h"

namespace engine {
class ParticleSystem;
class SpriteRenderer;
}

namespace Vask {

/// An anchor on its chain. It warns, shoots out along its "up", perhaps swings, and is hauled in. It kills every pilot that it
/// touches. Times are seconds, angles degrees.
class AnchorController : public VaskModularUnit, public IHasColliderHandler {
public:
    enum class AnchorStates : std::uint8_t { INACTIVE, PREWARN, SHOOT_OUT, RETRACT, SWING, GLOW_END };

    struct Settings {
        float extensionDuration = 1, retractionDuration = 2;
        float swingSpeed = 1, swingDuration = 2;        // speed: how fast the sine of the swing advances, in radians a second
        bool startSwingClockwise = false;
        float extensionMax = 0;                         // local y of the pull segment when the anchor is out
        float maxDeltaAngle = 40;                       // how far the anchor swings to both sides
        float prewarnDuration = 0;
        int prewarnGlowCount = 3;
    };

    // ---- set by the template
    Ref<SceneObject> rotationSegment, anchorPullSegment;
    std::vector<Ref<SceneObject>> anchorSegments;       // each a child of the one before; the last is the anchor
    Ref<SceneObject> anchorEnd;
    Ref<SceneObject> hidingBorder;                      // links on the hull's side of this border are hidden
    bool leftRetract = false;                           // the chain runs out to the left
    Ref<engine::ParticleSystem> effect;
    Ref<engine::SpriteRenderer> prewarnGlow;
    float anchorExtensionRest = -5.6f;                  // local y of the pull segment at rest
    float anchorExtensionScaleMax = 1.05f;              // scale of each link relative to the link before, when the anchor is out
    float anchorSegmentDistanceBase = 0.44f, anchorSegmentDistanceExtended = 0.45f;

    AnchorStates anchorState = AnchorStates::INACTIVE;

    using VaskModularUnit::Initialize;
    /// Takes over the ship's faction and clock. The anchor's kills count as the ship's.
    void Initialize(VaskModularUnit& ship, const Settings& newSettings);
    // A new extension or warning takes effect with the next attack.
    void SetAnchorValues(float extensionMax, float maxDeltaAngle, bool skipWarning);
    void SetPrewarnDuration(float seconds) { settings.prewarnDuration = seconds; }
    void SetPrewarnAlpha(float newAlpha);

    // Begins an attack. Returns false while another one goes on.
    bool DropDatAnchor(ALTITUDE* targetAltitude, Vec3 dropTarget, bool swingIt);
    bool DropDatAnchor(ALTITUDE* targetAltitude, bool swingIt);
    /// Makes the anchor harmless for the rest of its attack, unless it is already being hauled in.
    void RetractAnchorNow();
    /// Fades the warning light out.
    Routine DelayedShutdown();

    /// Lets the wreck's chain run out, and sway until it hangs still. The anchor hurts nobody then.
    Routine GoSlack();

    // ---- a swing link by link, for a slack chain
    void SetupAnchorSegments();
    void ChangeSegmentSwingMode(bool endSwing);
    void ChangeSegmentDeltaAngle();
    /// Swings link after link to one side, then back. Returns true at each end.
    bool UpdateAnchorSegmentSwing();
    /// Straightens the links. Returns true when all hang straight.
    bool UpdateAnchorSegmentEnd();

    void CollisionDetected(Collider& ownCollider, Collider& otherCollider) override;
    void OnDeactivated() override;

private:
    Routine Attack(bool swingIt, float extension, float warning);
    Routine Prewarn(float seconds);
    Routine ShootOut(float extension);
    Routine Swing();
    Routine Retract(float extension);
    Routine EndGlow();
    /// `part` is 0 at rest, and 1 when the anchor is out.
    void PayOut(float part, float extension);
    void HideChain();
    float LinkAngle() const { return settings.maxDeltaAngle / float(anchorSegments.size()); }

    Settings settings;
    float anchorInitialAngle = 0;
    bool skipPrewarm = false;
    bool allowCollision = false;
    // For each of anchorSegments, the picture of the link before it, because the anchor itself is never hidden.
    std::vector<Ref<engine::SpriteRenderer>> chain;
    HeldSound anchorSound;
    DamageInfo dmgInfo;
    Ref<VaskModularUnit> damageDealer;
    std::vector<AnchorSegment> segments;
    bool swingLeft = false;
};

} // namespace Vask
