#pragma once

#include "core/types/EngineTypes.h"
#include "input/vibration/VibrationKey.h"

#include <memory>
#include <vector>

namespace engine {
class SceneObject;
}

namespace Vask {

/// A step in the computation of how a pad rumbles. The first steps, the sources, play curves. Each later step takes the value of
/// the step before it, its parent, and changes it. Mixers add up the values of several steps.
class VibrationGraphNode {
public:
    explicit VibrationGraphNode(std::shared_ptr<VibrationGraphNode> parent = nullptr) : Parent(std::move(parent)) {}
    virtual ~VibrationGraphNode() = default;

    std::shared_ptr<VibrationGraphNode> Parent;     // null for sources and mixers

    /// Returns the value for the pad in the slot `playerIndex`.
    virtual VibrationKey GetVibrationKey(int playerIndex) = 0;
    /// Called once a frame. Updates the parents, too.
    virtual void Update();

    /// Limits all strengths to the range from 0 to 1.
    static void Clamp(VibrationKey& key);

protected:
    VibrationKey Input(int playerIndex) const { return Parent ? Parent->GetVibrationKey(playerIndex) : VibrationKey{}; }
};
using VibrationNode = std::shared_ptr<VibrationGraphNode>;

/// The last step, which pads ask for their values.
class VibrationTargetNode final : public VibrationGraphNode {
public:
    using VibrationGraphNode::VibrationGraphNode;
    VibrationKey GetVibrationKey(int playerIndex) override { return Input(playerIndex); }
};

class AdditiveMixer final : public VibrationGraphNode {
public:
    std::vector<VibrationNode> Nodes;
    bool ClampValue = false;

    VibrationKey GetVibrationKey(int playerIndex) override;
    void Update() override;
};

/// Makes a vibration weaker or stronger, also while it plays.
class AmplitudeModifier final : public VibrationGraphNode {
public:
    explicit AmplitudeModifier(VibrationNode parent = nullptr, float factor = 1) : VibrationGraphNode(std::move(parent)) {
        SetModifier(factor);
    }

    float LeftLowModifier, LeftHighModifier, RightLowModifier, RightHighModifier;
    bool ClampValue = false;

    void SetModifier(float factor) { LeftLowModifier = LeftHighModifier = RightLowModifier = RightHighModifier = factor; }
    VibrationKey GetVibrationKey(int playerIndex) override;
};

/// Lets a player feel from which side an impact comes: the further right it lies on the aircraft, the weaker the pad's
/// left side, and the other way round.
class RelativeTransformNode final : public VibrationGraphNode {
public:
    /// `receiver` is the object that is hit, `source` the one that hits it. While both exist, each Update reads their positions
    /// again. `objectRadius` is half the width of the receiver, `impactRadius` half the width of the impact.
    RelativeTransformNode(VibrationNode parent, Ref<engine::SceneObject> receiver, Ref<engine::SceneObject> source, float objectRadius,
                          float impactRadius);
    RelativeTransformNode(VibrationNode parent, Vec3 receiverPosition, Vec3 impactPosition, float objectRadius, float impactRadius);

    VibrationKey GetVibrationKey(int playerIndex) override;
    void Update() override;

private:
    void Recalculate(Vec3 receiverPosition, Vec3 impactPosition);

    Ref<engine::SceneObject> receiver, source;
    float objectRadius, impactRadius;
    float mLeftMultiplier = 0, mRightMultiplier = 0;
};

} // namespace Vask
