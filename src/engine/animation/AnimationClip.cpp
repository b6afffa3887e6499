#include "engine/animation/AnimationClip.h"

#include "engine/content/AssetKind.h"
#include "engine/object/Fields.h"

#include <algorithm>

namespace engine {

FIELDS(ClipTracks, void)
FIELDS(ClipEvents, void)
FIELDS(AnimationClip, Asset, length, loop, tracks, events)
ASSET_KIND(AnimationClip, nullptr, ".anim")

void AnimationClip::OnAfterDeserialize() {
    marks.clear();
    for (std::size_t track = 0; track < tracks.list.size(); ++track) {
        const ClipTrack& one = tracks.list[track];
        for (std::size_t i = 0; i < one.steps.size(); ++i)
            marks.push_back({one.steps[i].time, std::int32_t(track), std::uint32_t(i)});
        for (const ClipTrack::Channel& channel : one.channels) length = std::max(length, channel.curve.Duration());
    }
    // Events come last, so that what they call finds everything as it is at that moment.
    for (std::size_t i = 0; i < events.list.size(); ++i) marks.push_back({events.list[i].time, -1, std::uint32_t(i)});
    std::stable_sort(marks.begin(), marks.end(), [](const Mark& a, const Mark& b) { return a.time < b.time; });
    if (!marks.empty()) length = std::max(length, marks.back().time);
}

} // namespace engine
