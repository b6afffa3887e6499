/*
 * Turns the content's map of state names into a list in which the states refer to each other by
 * index. `ReadFrom` goes over the map twice: first it gives each name its place in the list, then
 * it reads clips, speeds and transitions, whose targets may stand further down. Parameters are
 * kept only as hashes, and a target that no state matches is reported and left out.
 */
#include "engine/animation/AnimatorController.h"

#include "engine/animation/AnimationClip.h"
#include "engine/base/Hash.h"
#include "engine/base/Text.h"
#include "engine/content/AssetKind.h"
#include "engine/content/DataAccess.h"
#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace engine {

namespace {

/// A state as content writes it.
struct StateText {
    Ref<AnimationClip> clip;
    float speed = 1;
    std::string then;
    OrderedMap<std::string, std::string> on;
};

std::string_view Trim(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    return text;
}

/// Reads a transition's condition: "Name", "not Name" or "Name = 2". The caller sets the state to which the transition leads.
AnimatorStates::Way ReadCondition(std::string_view text) {
    using When = AnimatorStates::Way::When;
    // "ClipIndex = 2" gives `Is` 2, "not isHungry" gives `Is` 0 and "Die" gives `IsNot` 0, so that
    // one comparison with an integer serves triggers, bools and numbers.
    if (const std::size_t equals = text.find('='); equals != text.npos) {
        const Data number = NumberFromText(Trim(text.substr(equals + 1)));
        return {Hash(Trim(text.substr(0, equals))), When::Is, std::int32_t(number.Integer()), 0};
    }
    if (text.starts_with("not ")) return {Hash(Trim(text.substr(4))), When::Is, 0, 0};
    return {Hash(Trim(text)), When::IsNot, 0, 0};
}

} // namespace

FIELDS(StateText, void, clip, speed, then, on)
FIELDS(AnimatorStates, void)
FIELDS(AnimatorController, Asset, states)
ASSET_KIND(AnimatorController, nullptr, ".controller")

std::int32_t AnimatorStates::Find(std::int32_t hash) const {
    for (std::size_t i = 0; i < list.size(); ++i)
        if (list[i].hash == hash) return std::int32_t(i);
    return -1;
}

void AnimatorStates::ReadFrom(const Data& data, FieldReader& reader) {
    for (const auto& [name, value] : data.Members())
        if (name != "any") list.push_back({name.Text(), Hash(name.Text()), {}, 1, -1, {}});

    auto find = [&](const std::string& name, const Data& place) {
        const std::int32_t found = Find(Hash(name));
        if (found < 0) reader.Report(place, ToText("there is no state \"", name, "\""));
        return found;
    };
    // Counts the states but not "any", as the first pass did, so that `list[index]` is the state
    // being read.
    std::size_t index = 0;
    for (const auto& [name, value] : data.Members()) {
        StateText text;
        if (value.IsText()) reader.ReadValue(value, FieldTypeOf<Ref<AnimationClip>>(), &text.clip);
        else reader.Read(value, text);
        const bool isAny = name == "any";
        std::vector<Way>& ways = isAny ? fromAny : list[index].ways;
        for (const auto& [condition, target] : text.on)
            if (const std::int32_t found = find(target, value); found >= 0) {
                ways.push_back(ReadCondition(condition));
                ways.back().target = std::uint32_t(found);
            }
        if (isAny) continue;
        State& state = list[index++];
        state.clip = text.clip;
        state.speed = text.speed;
        // For an unknown name `find` returns -1, which also stands for no next state.
        if (!text.then.empty()) state.next = find(text.then, value);
    }
}

} // namespace engine
