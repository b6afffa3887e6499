#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Bends a chain of objects until its end reaches a target: a tail, a neck, an arm. Each object of the chain is a child of the
/// previous one, and the first is a child of this component's object. Angles are degrees.
class InverseKinematic2D : public Component {
public:
    struct Node {
        Ref<SceneObject> m_Transform;
    };

    bool m_isActive = false;                    // last value given to ToggleActivity; has no effect
    float m_Damping = 1;                        // how far a node turns towards the target in one pass: 1 is all the way
    int m_Iterations = 20;                      // passes in a frame
    Ref<SceneObject> m_Target;                  // what the end reaches for; the end takes its rotation, too
    Ref<SceneObject> m_LastChildToMove;         // the end of the chain
    Ref<SceneObject> m_RotationReference;       // all nodes take its angle about y; may be null
    float m_ClampAngle = 30;                    // limits that angle about y, to either side
    std::vector<Node> m_MoveNodes;              // from the root to the end; filled in OnCreate unless the template does

    void InitializeNodes();
    /// Bends the chain in one pass.
    void CalculateIK();
    void MoveIK(const Node& node) const;
    void ToggleActivity(bool activate, bool resetToStiff);

    /// Returns the angle between two directions; positive if `to` lies clockwise from `from`.
    static float SignedAngle(Vec3 from, Vec3 to);
    /// Wraps the angle into 0 to 360 before it is clamped.
    static float ClampAngle(float angle, float min, float max);
    static float ClampAngleWithSign(float angle, float min, float max);

    void OnCreate() override;
    void LateTick() override;

private:
    /// Adds the children of `parent`, and theirs, up to the end of the chain. Returns whether it has found the end.
    bool AddNodesBelow(const SceneObject& parent);
};

} // namespace Vask
