/*
 * Solves the chain by repeated passes over its joints. InitializeNodes lists them from the root to
 * the end, and LateTick repeats CalculateIK, in which MoveIK turns one joint after another, the
 * last one first, to swing the end towards the target. Each turn moves the end, so the next joint
 * must read its position anew.
 */
#include "bosses/common/InverseKinematic2D.h"

#include "core/VaskMath.h"

namespace Vask {

using KinematicNode = InverseKinematic2D::Node;
FIELDS(KinematicNode, void, m_Transform)
FIELDS(InverseKinematic2D, Component, m_isActive, m_Damping, m_Iterations, m_Target, m_LastChildToMove, m_RotationReference, m_ClampAngle,
       m_MoveNodes)

void InverseKinematic2D::OnCreate() {
    if (m_MoveNodes.empty()) InitializeNodes();
}

void InverseKinematic2D::InitializeNodes() {
    m_MoveNodes.clear();
    AddNodesBelow(*object);
}

bool InverseKinematic2D::AddNodesBelow(const SceneObject& parent) {
    for (SceneObject& child : parent.Children()) {
        if (!child.IsActiveSelf()) continue;
        m_MoveNodes.push_back({&child});
        if (m_LastChildToMove == &child || AddNodesBelow(child)) return true;
    }
    return false;
}

void InverseKinematic2D::LateTick() {
    if (!m_Target || !m_LastChildToMove) return;
    for (int pass = 0; pass < m_Iterations; ++pass) CalculateIK();
    // Comes after the passes, because turning a joint also turns the end.
    m_LastChildToMove->SetRotation(m_Target->Rotation());
}

void InverseKinematic2D::CalculateIK() {
    for (auto node = m_MoveNodes.rbegin(); node != m_MoveNodes.rend(); ++node) MoveIK(*node);
    if (!m_RotationReference) return;
    // DeltaAngle makes the angle signed before it is clamped: 350 degrees become -10 and stay so,
    // where a plain clamp to 30 would lean the other way.
    const float lean = VaskMath::Clamp(engine::DeltaAngle(0, m_RotationReference->Angles().y), -m_ClampAngle, m_ClampAngle);
    for (const Node& node : m_MoveNodes) {
        const Vec3 angles = node.m_Transform->Angles();
        node.m_Transform->SetAngles({angles.x, lean, angles.z});
    }
}

void InverseKinematic2D::MoveIK(const Node& node) const {
    SceneObject& joint = *node.m_Transform;
    const Vec3 toEnd = m_LastChildToMove->Position() - joint.Position(), toTarget = m_Target->Position() - joint.Position();
    const float turn = SignedAngle(toEnd, toTarget) * VaskMath::Sign(joint.Root().LocalScale().x) * m_Damping;
    // SignedAngle is positive clockwise, but z grows counter-clockwise, hence the minus. In an
    // unmirrored chain with a damping of 1, a target 90 degrees counter-clockwise gives -90, and z
    // grows by 90.
    joint.SetAngles(joint.Angles() - Vec3(0, 0, turn));
}

void InverseKinematic2D::ToggleActivity(bool activate, bool resetToStiff) {
    m_isActive = activate;
    if (!resetToStiff) return;
    // From the root to the end, because turning a node also turns all nodes after it.
    for (const Node& node : m_MoveNodes) node.m_Transform->SetAngles({0, 0, 0});
}

float InverseKinematic2D::SignedAngle(Vec3 from, Vec3 to) {
    return VaskMath::Angle(Vec2(from), Vec2(to)) * VaskMath::Sign(-VaskMath::CrossZ(Vec2(from), Vec2(to)));
}

float InverseKinematic2D::ClampAngle(float angle, float min, float max) {
    // Adding 360 lifts negative angles, and the second fmod takes it off the others again: -30
    // becomes 330, while 30 goes to 390 and back.
    return VaskMath::Clamp(std::fmod(std::fmod(angle, 360.0f) + 360, 360.0f), min, max);
}

float InverseKinematic2D::ClampAngleWithSign(float angle, float min, float max) { return VaskMath::Sign(angle) * ClampAngle(angle, min, max); }

} // namespace Vask
