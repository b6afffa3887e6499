#pragma once

#include "core/types/ComponentTypes.h"

#include <deque>
#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class IHasHealthHandler;

/// The dark wolf's eye, which roams about at night. It flies to each player who has moved or fired, snaps its frame shut around
/// the aircraft, and leaves a mark on it.
class WolfEye : public Component {
public:
    std::vector<Ref<engine::SpriteRenderer>> renderer;      // the eye's pictures, without those of the marks
    std::vector<Ref<SceneObject>> lockedMarker;             // the marks, one for each player
    Ref<SceneObject> top, bottom, left, right;              // the sides of the eye's frame

    void StartScanningForTargets(Vec3 startPosition);
    /// Sends the eye to mark this player, after those spotted before. Does nothing before StartScanningForTargets or after
    /// StopAndReset.
    void TargetSpotted(IHasHealthHandler& target);
    /// Hides the eye. The marks stay for three more seconds.
    void StopAndReset();
    bool IsMarking() const { return !targets.empty(); }

    void OnCreate() override;
    void Tick() override;

private:
    Routine Watch();
    Routine Mark(Ref<IHasHealthHandler> target);
    Routine Hide();
    Routine FadeOutLockedMarker(std::size_t marker);
    void Sweep();
    void MoveTo(Vec2 place);
    void CloseFrame(float part);
    void AddMarkerTo(IHasHealthHandler& target);
    void TintMarker(std::size_t marker, float alpha) const;
    void ResetLockedMarker(std::size_t marker);
    void Show(float alpha);

    RoutineHandle watching;
    std::deque<Ref<IHasHealthHandler>> targets;             // players who were seen, and are not marked yet
    std::vector<Ref<IHasHealthHandler>> marked;             // the player who carries each mark; null while it is not in use
    Vec2 center{0};
    float scanningTimer = 0;                                // seconds
    float shown = 0;                                        // opacity of the eye, 0 to 1
    std::vector<Vec3> frameAtRest;
};

} // namespace Vask
