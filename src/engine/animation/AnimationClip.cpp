/*
 * Finds what a clip's tracks change on a given object, and merges steps and events into one list
 * of marks in order of time. Animator walks that list with a single index. Curves add no marks and
 * only extend the length.
 */
#include "engine/animation/AnimationClip.h"

#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

#include <algorithm>

namespace engine {

FIELDS(ClipTracks, void)
FIELDS(ClipEvents, void)
FIELDS(AnimationClip, Asset, length, loop, tracks, events)
ASSET_KIND(AnimationClip, nullptr, ".anim")

ClipTrack::Place ClipTrack::FindBelow(SceneObject& animated) const {
    Place place;
    place.object = object.empty() ? &animated : animated.Find(object);
    if (!place.object || !component) return place;
    for (Component* one : place.object->GetAll<Component>()) {
        if (!one->Class().Is(*component)) continue;
        place.component = one;
        // The offset counts from the start of the component's class, so the pointer first goes
        // back from its Living part to that start.
        place.field = reinterpret_cast<char*>(static_cast<Living*>(one)) - component->livingOffset + offset;
        break;
    }
    return place;
}

void AnimationClip::OnAfterDeserialize() {
    marks.clear();
    for (std::size_t track = 0; track < tracks.list.size(); ++track) {
        const ClipTrack& one = tracks.list[track];
        for (std::size_t i = 0; i < one.steps.size(); ++i)
            marks.push_back({one.steps[i].time, std::int32_t(track), std::uint32_t(i)});
        // The length only grows: a clip given 2 seconds whose last key is at 1.5 keeps its 2.
        for (const ClipTrack::Channel& channel : one.channels) length = std::max(length, channel.curve.Duration());
    }
    // Events come after the steps of the same time, so that the methods they call see the new values.
    for (std::size_t i = 0; i < events.list.size(); ++i) marks.push_back({events.list[i].time, -1, std::uint32_t(i)});
    // The sort must be stable, or events could move ahead of steps at the same time.
    std::stable_sort(marks.begin(), marks.end(), [](const Mark& a, const Mark& b) { return a.time < b.time; });
    if (!marks.empty()) length = std::max(length, marks.back().time);
}

} // namespace engine
