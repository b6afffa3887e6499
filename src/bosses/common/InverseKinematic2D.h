#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace Vask {

/// Bends the chain of objects below it until its end reaches a target: a tail, a neck, an arm. It works whenever it is
/// enabled. Angles are degrees.
class InverseKinematic2D : public Component {
public:
    struct Node {
        Ref<SceneObject> m_Transform;
    };

    bool m_isActive = false;                    // what ToggleActivity was last given; changes nothing here
    float m_Damping = 1;                        // the part of its turn that a node makes in one pass
    int m_Iterations = 20;                      // passes in a frame
    Ref<SceneObject> m_Target;                  // the end takes its rotation too
    Ref<SceneObject> m_LastChildToMove;         // the end
    Ref<SceneObject> m_RotationReference;       // all nodes lean sideways as it does, if there is one
    float m_ClampAngle = 30;                    // the most that nodes lean
    std::vector<Node> m_MoveNodes;              // from the root to the end; filled in OnCreate unless the template does

    void InitializeNodes();
    /// One pass.
    void CalculateIK();
    void MoveIK(const Node& node) const;
    void ToggleActivity(bool activate, bool resetToStiff);

    /// Clockwise.
    static float SignedAngle(Vec3 from, Vec3 to);
    /// Wraps the angle into 0 to 360 before it is clamped.
    static float ClampAngle(float angle, float min, float max);
    static float ClampAngleWithSign(float angle, float min, float max);

    void OnCreate() override;
    void LateTick() override;

private:
    /// True once the end has been found.
    bool AddNodesBelow(const SceneObject& parent);
};

} // namespace Vask
