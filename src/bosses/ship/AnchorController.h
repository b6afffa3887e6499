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
        float swingSpeed = 1, swingDuration = 2;        // a swing from side to side takes pi / swingSpeed seconds
        bool startSwingClockwise = false;
        float extensionMax = 0;                         // local y of anchorPullSegment when the anchor is out
        float maxDeltaAngle = 40;                       // how far the anchor swings to both sides
        float prewarnDuration = 0;
        int prewarnGlowCount = 3;
    };

    // ---- set by the template
    // `rotationSegment` turns the whole chain. `anchorPullSegment` is the first link, and moves the others out and in.
    Ref<SceneObject> rotationSegment, anchorPullSegment;
    std::vector<Ref<SceneObject>> anchorSegments;       // each a child of the one before; the last is the anchor
    Ref<SceneObject> anchorEnd;
    Ref<SceneObject> hidingBorder;                      // links on the hull's side of this border are hidden
    bool leftRetract = false;                           // the chain runs out to the left of hidingBorder, not to the right
    Ref<engine::ParticleSystem> effect;
    Ref<engine::SpriteRenderer> prewarnGlow;
    float anchorExtensionRest = -5.6f;                  // local y of anchorPullSegment at rest
    float anchorExtensionScaleMax = 1.05f;              // scale of each link relative to the link before, when the anchor is out
    float anchorSegmentDistanceBase = 0.44f, anchorSegmentDistanceExtended = 0.45f;

    AnchorStates anchorState = AnchorStates::INACTIVE;

    using VaskModularUnit::Initialize;
    /// Gives the anchor the ship's faction and `timeRef`. The anchor's kills count as the ship's.
    void Initialize(VaskModularUnit& ship, const Settings& newSettings);
    // A new extension or warning takes effect with the next attack.
    void SetAnchorValues(float extensionMax, float maxDeltaAngle, bool skipWarning);
    void SetPrewarnDuration(float seconds) { settings.prewarnDuration = seconds; }
    void SetPrewarnAlpha(float newAlpha);

    // Begins an attack. Returns false while another one goes on.
    bool DropDatAnchor(ALTITUDE* targetAltitude, Vec3 dropTarget, bool swingIt);
    bool DropDatAnchor(ALTITUDE* targetAltitude, bool swingIt);
    /// Makes the anchor harmless for the rest of its attack, but does not cut the attack short. An anchor that is already being
    /// hauled in is not affected: it kills until half a second before it is back.
    void RetractAnchorNow();
    /// Fades the warning light out.
    Routine DelayedShutdown();

    /// Lets the wreck's chain run out, and sway until it hangs still. The anchor hurts nobody then.
    Routine GoSlack();

    // ---- the wreck's slack chain, which swings link by link
    void SetupAnchorSegments();
    void ChangeSegmentSwingMode(bool endSwing);
    void ChangeSegmentDeltaAngle();
    /// The links swing to the side one after another. Turns the first that has not arrived yet by one frame's step. Once all have
    /// arrived, reverses the swing and returns true.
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
    // The pictures of anchorPullSegment and of all `anchorSegments` but the last, the anchor, which is never hidden. So
    // `chain[i]` shows the link before `anchorSegments[i]`.
    std::vector<Ref<engine::SpriteRenderer>> chain;
    HeldSound anchorSound;
    DamageInfo dmgInfo;
    Ref<VaskModularUnit> damageDealer;
    std::vector<AnchorSegment> segments;
    bool swingLeft = false;
};

} // namespace Vask
