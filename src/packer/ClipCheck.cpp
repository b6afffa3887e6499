#include "packer/ClipCheck.h"

#include "engine/animation/Animator.h"
#include "engine/base/Text.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

namespace packer {

using engine::ToText;

namespace {

/// Collects the names of the animation clips that an asset refers to, without loading them.
class ClipReader : public engine::FieldReader {
public:
    std::vector<std::string> clips;

protected:
    void ReadAsset(const engine::Data& data, const engine::FieldType& type, void*) override {
        if (*type.target == typeid(engine::AnimationClip)) clips.push_back(data.Text());
    }
};

void Compare(const Item& item, engine::SceneObject& animated, std::vector<std::string>& problems) {
    engine::AnimationClip clip;
    ClipReader().Read(item.data, clip);
    for (const engine::ClipTrack& track : clip.tracks.list) {
        const engine::ClipTrack::Place place = track.FindBelow(animated);
        if (!place.object)
            problems.push_back(ToText("\"", item.path, "\" moves \"", track.object, "\", and there is no such object"));
        else if (track.component && !place.component)
            problems.push_back(ToText("\"", item.path, "\" needs a ", track.component->name,
                                      track.object.empty() ? "" : " on ", track.object));
    }
}

} // namespace

std::vector<std::string> ClipProblems(Items& items, const Item& asset, const engine::Component& referring) {
    std::vector<std::string> problems;
    if (!dynamic_cast<const engine::Animator*>(&referring)) return problems;
    if (asset.className == "AnimationClip") Compare(asset, *referring.object, problems);
    if (asset.className != "AnimatorController") return problems;
    engine::AnimatorController controller;
    ClipReader reader;
    reader.Read(asset.data, controller);
    for (const std::string& name : reader.clips) {
        Items::Search search = items.Find(name, typeid(engine::AnimationClip), asset.package);
        if (search.found.size() == 1) Compare(*search.found[0], *referring.object, problems);
    }
    return problems;
}

} // namespace packer
