#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/object/Event.h"

#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

/// Lets a neck grow link by link, or blows it up link by link. A grown neck can be pulled in behind a border, and pushed out.
class NeckController : public Component {
public:
    enum class NeckState : std::uint8_t { RETRACTED, EXTENDING, EXTENDED, RETRACTING, PULL_IN, PUSH_OUT };

    std::vector<Ref<SceneObject>> neckElements;     // from the root on, two at least
    Ref<SceneObject> head;
    Ref<SceneObject> neckElementAnchor;             // what is pulled in and pushed out
    Ref<SceneObject> hidingBorder;                  // a sibling of the links; pulling the neck in hides links with a lower y

    NeckState state = NeckState::EXTENDED;
    engine::Event<> onExtended, onRetracted;        // not raised by an instant change

    /// Lets the neck grow if `extend`, otherwise blows it up. Does nothing and returns false if the neck is fully grown, or gone,
    /// already. If it is still growing or blowing up, the same call starts that again from the beginning.
    bool ChangeNeck(bool extend, bool instant);
    /// Pushes the neck out if `start`, otherwise pulls it in, within a second. Does nothing and returns false while the neck is
    /// not fully grown, or already moves in or out.
    bool SnapAttack(bool start);
    void SetNeckElementAnchor(bool pulledIn);
    /// If `show` is false, hides the links below the border, which are those with a lower y. If `show` is true, makes links there
    /// fully opaque that are partly transparent. It never brings back hidden links.
    void SetVisibilityForAllElements(bool show);

    void OnCreate() override;
    void Tick() override;

private:
    void GrowElement();
    void RemoveElements();
    void MoveAnchor();
    void AdjustVisibility(bool show);
    float AboveBorder(std::size_t element) const;
    void TriggerExplosion(int element) const;

    std::vector<Ref<engine::SpriteRenderer>> neckRenderers;     // null for a link without a picture
    std::vector<Vec3> neckElementsNativeScale;
    Vec3 pushOutLocalPosition, pullInLocalPosition, startingLocalPosition;      // of the anchor; the last is where its move began
    int adjustingSegmentPointer = 0;
    float adjustmentTimer = 0;                      // seconds
};

} // namespace Vask
