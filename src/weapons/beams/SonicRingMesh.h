#pragma once

#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class Material;
class MeshRenderer;
}

namespace Vask {

/// A ring, or an arc with its middle at the top, on its object's mesh renderer. The texture's x runs along it, and y outwards.
class SonicRingMesh : public Component {
public:
    int quads = 16;
    float degree = 360;
    float radius = 0;                       // of the ring's inner edge
    float thickness = 1;
    Ref<engine::Material> m_ClosedRing;
    Ref<engine::Material> m_OpenRing;

    void GenerateMesh(float newDegree);
    /// Fits the mesh to `radius` and `thickness`. This also happens in every frame.
    void UpdateMesh();
    void ToggleMeshRenderer(bool enabled);

    void OnCreate() override;
    void Tick() override { UpdateMesh(); }

private:
    Ref<engine::MeshRenderer> meshRenderer;
    std::vector<Vec3> verticesNormalized;   // unit vectors from the centre; each points to one inner and one outer vertex
};

} // namespace Vask
