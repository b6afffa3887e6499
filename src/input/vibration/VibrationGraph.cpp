/*
 * Computes rumble strengths by pulling values through linked nodes. GetVibrationKey first asks the
 * parent, or a mixer's nodes, and then alters the result, while Update travels along the same
 * links. Reading a key changes nothing in the nodes defined here, so several pads can ask in one
 * frame. The links must not form a loop, or both calls would recurse without end.
 */
#include "input/vibration/VibrationGraph.h"

#include "engine/object/SceneObject.h"

namespace Vask {

static void Weigh(VibrationValue& side, float low, float high) {
    side.LowAmplitude *= low;
    side.HighAmplitude *= high;
}

void VibrationGraphNode::Update() {
    if (Parent) Parent->Update();
}

void VibrationGraphNode::Clamp(VibrationKey& key) {
    for (VibrationValue* side : {&key.LeftValue, &key.RightValue}) {
        side->LowAmplitude = engine::Clamp01(side->LowAmplitude);
        side->HighAmplitude = engine::Clamp01(side->HighAmplitude);
    }
}

VibrationKey AdditiveMixer::GetVibrationKey(int playerIndex) {
    VibrationKey sum;
    for (const VibrationNode& node : Nodes) sum = sum + node->GetVibrationKey(playerIndex);
    // Limits the sum, not the single values: 0.7 and 0.7 give 1.4, which becomes 1. An empty mixer
    // returns the default key.
    if (ClampValue) Clamp(sum);
    return sum;
}

void AdditiveMixer::Update() {
    // A mixer's parent is updated, but adds nothing to its value.
    VibrationGraphNode::Update();
    // A node that is reached along two paths is updated twice.
    for (const VibrationNode& node : Nodes) node->Update();
}

VibrationKey AmplitudeModifier::GetVibrationKey(int playerIndex) {
    VibrationKey key = Input(playerIndex);
    Weigh(key.LeftValue, LeftLowModifier, LeftHighModifier);
    Weigh(key.RightValue, RightLowModifier, RightHighModifier);
    if (ClampValue) Clamp(key);
    return key;
}

// Both multipliers are 0 until an Update finds both objects, so keys read before that have no
// strength.
RelativeTransformNode::RelativeTransformNode(VibrationNode parent, Ref<engine::SceneObject> receiver, Ref<engine::SceneObject> source,
                                             float objectRadius, float impactRadius)
    : VibrationGraphNode(std::move(parent)), receiver(receiver), source(source), objectRadius(objectRadius), impactRadius(impactRadius) {}

RelativeTransformNode::RelativeTransformNode(VibrationNode parent, Vec3 receiverPosition, Vec3 impactPosition, float objectRadius,
                                             float impactRadius)
    : VibrationGraphNode(std::move(parent)), objectRadius(objectRadius), impactRadius(impactRadius) {
    // `receiver` and `source` stay empty, so Update does not change this result.
    Recalculate(receiverPosition, impactPosition);
}

void RelativeTransformNode::Recalculate(Vec3 receiverPosition, Vec3 impactPosition) {
    // `play` is how far the impact can lie off the middle without reaching over the receiver's
    // edge.
    const float offset = impactPosition.x - receiverPosition.x, play = objectRadius - impactRadius;
    // `untouched` is the receiver's width beside the impact on one side. With radii 2 and 0.5 and
    // an offset of 1.5, it is 3 on the left and 0 on the right, giving multipliers of 0.25 and 1.
    // A central impact gives 0.625 for both. A radius of 0 leaves the strength unchanged and
    // avoids a division by zero.
    const auto share = [this](float untouched) { return objectRadius > 0 ? 1 - engine::Clamp01(untouched / (2 * objectRadius)) : 1; };
    mLeftMultiplier = share(play + offset);
    mRightMultiplier = share(play - offset);
}

VibrationKey RelativeTransformNode::GetVibrationKey(int playerIndex) {
    VibrationKey key = Input(playerIndex);
    Weigh(key.LeftValue, mLeftMultiplier, mLeftMultiplier);
    Weigh(key.RightValue, mRightMultiplier, mRightMultiplier);
    return key;
}

void RelativeTransformNode::Update() {
    VibrationGraphNode::Update();
    // Once either object is gone, the last multipliers stay in force.
    if (receiver && source) Recalculate(receiver->Position(), source->Position());
}

} // namespace Vask
