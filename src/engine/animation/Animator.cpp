#include "engine/animation/Animator.h"

#include "engine/animation/AnimationClip.h"
#include "engine/object/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/object/Time.h"

#include <algorithm>

namespace engine {

FIELDS(Animator, Component, clip, controller, states, speed, blend)

namespace {

constexpr double early = 1e-4;          // seconds by which a moment may be reached too soon, because of rounding
constexpr int mostTurns = 200'000;      // limit for the events, loops and changes of state of an animator in a single frame
// Limit for the changes of bool fields that wait for a later frame, because SetFlag changes each field only once in a frame.
constexpr std::size_t mostHeld = 1000;

} // namespace

// ---- parameters

void Animator::Set(AnimatorName name, std::int32_t value, bool isTrigger) {
    for (Parameter& parameter : parameters)
        if (parameter.name == name.hash) return void(parameter = {name.hash, value, isTrigger});
    if (value != 0) parameters.push_back({name.hash, value, isTrigger});
}

int Animator::GetInteger(AnimatorName name) const {
    for (const Parameter& parameter : parameters)
        if (parameter.name == name.hash) return parameter.value;
    return 0;
}

// ---- states

const AnimatorStates* Animator::States() const {
    const AnimatorStates* all = states ? states.get() : controller ? &controller->states : nullptr;
    return all && !all->list.empty() ? all : nullptr;
}

const AnimatorStates::State* Animator::State() const {
    const AnimatorStates* all = States();
    return all ? &all->list[std::min<std::size_t>(state, all->list.size() - 1)] : nullptr;
}

const AnimationClip* Animator::Clip() const {
    const AnimatorStates::State* current = State();
    return current ? current->clip.Get() : clip.Get();
}

const AnimationClip* Animator::FirstClip() const {
    const AnimatorStates* all = States();
    return all ? all->list.front().clip.Get() : clip.Get();
}

std::int32_t Animator::CurrentState() const {
    const AnimatorStates::State* current = State();
    return current ? current->hash : 0;
}

float Animator::CurrentLength() const {
    const AnimatorStates::State* current = State();
    const AnimationClip* shown = Clip();
    if (!shown) return 0;
    return current && current->speed > 0 ? shown->length / current->speed : shown->length;
}

void Animator::Play(AnimatorName name, float from) {
    std::uint32_t wanted = state;
    if (name.hash != 0) {
        const AnimatorStates* all = States();
        const std::int32_t found = all ? all->Find(name.hash) : -1;
        if (found < 0) return;
        wanted = std::uint32_t(found);
    }
    Enter(wanted);
    if (const AnimationClip* shown = Clip(); shown && from > 0) {
        startTime = time = double(shown->length) * Clamp01(from);
        const auto& marks = shown->Marks();
        while (nextMark < marks.size() && marks[nextMark].time < time - early) ++nextMark;
    }
    isFresh = true;
    if (object) timesOff = object->TimesSwitchedOff();      // otherwise `OnActivated` would undo a `Play` on an inactive object
}

void Animator::Restart() {
    Enter(0);
    isFresh = true;
}

void Animator::Enter(std::uint32_t newState) {
    state = newState;
    startTime = time = 0;
    nextMark = 0;
    isStopped = false;
    isBound = false;
    blendLeft = kept = 0;
    ++entries;
}

void Animator::OnActivated() {
    if (timesOff != object->TimesSwitchedOff()) {
        timesOff = object->TimesSwitchedOff();
        held.clear();
        Restart();
    }
    Calls::animators.Add(*this);
}

void Animator::OnDeactivated() { Calls::animators.Remove(*this); }

// ---- advancing by a frame

void Animators::Advance() {
    auto advance = [](Component& component) { static_cast<Animator&>(component).Advance(Time::deltaTime); };
    Calls::animators.Run(advance, "Animator");
}

void Animator::Advance(float seconds) {
    if (isStopped) {
        passed.clear();
        if (!TakeWay()) return;
    }
    left = isFresh ? 0 : double(seconds) * speed;
    if (!(left > 0) && !isFresh) return;
    isFresh = false;
    kept = blendLeft > left ? 1 - float(left) / blendLeft : 0;
    blendLeft = std::max(0.0f, blendLeft - float(left));
    passed.clear();
    ApplyHeld();
    for (int turn = 0; turn < mostTurns; ++turn) {
        const std::uint32_t entry = entries;
        const Stop stop = PlayOn();
        if (!IsOn() || isStopped || isFresh) return;    // switched off, stopped, or told to play something else from the next frame on
        if (entries != entry || TakeWay()) continue;
        if (stop == Stop::NoTimeLeft || (stop == Stop::End && !GoOnFromEnd())) break;
    }
    WritePose();
}

Animator::Stop Animator::PlayOn() {
    const AnimationClip* shown = Clip();
    if (isBound && bound != shown) Enter(state);        // `clip` was replaced
    if (!isBound) Bind();
    const AnimatorStates::State* current = State();
    if (!shown) return Stop::End;
    const double rate = current ? current->speed : 1;
    if (!(rate > 0)) return Stop::NoTimeLeft;

    const std::vector<AnimationClip::Mark>& marks = shown->Marks();
    const std::uint32_t entry = entries;
    while (nextMark < marks.size()) {
        const AnimationClip::Mark mark = marks[nextMark];
        if (!Reach(mark.time, rate)) return Stop::NoTimeLeft;
        ++nextMark;
        if (mark.track >= 0) {
            Jump(bindings[std::size_t(mark.track)], mark.index);
            if (!IsOn() || entries != entry) return Stop::Event;
        } else {
            WritePose();
            Fire(shown->events.list[mark.index]);
            return Stop::Event;
        }
    }
    return Reach(shown->length, rate) ? Stop::End : Stop::NoTimeLeft;
}

/// Plays on to a moment of the clip, in seconds. Returns false if the frame's time ends before.
bool Animator::Reach(double moment, double rate) {
    const double needed = (moment - time) / rate;
    if (needed > left + early) {
        time += left * rate;
        left = 0;
        return false;
    }
    // If the moment was reached a little too soon, `left` falls below 0, and the next call makes up for it: so loops keep time.
    if (needed > 0) {
        left -= needed;
        time = moment;
    }
    return true;
}

bool Animator::GoOnFromEnd() {
    const AnimationClip* shown = Clip();
    const AnimatorStates::State* current = State();
    if (current && current->next >= 0) return Leave(std::uint32_t(current->next));
    if (!shown || !shown->loop || shown->length <= 0) return false;
    if (shown->Marks().empty()) left = std::fmod(left, shown->length / (current ? current->speed : 1));
    time = 0;
    nextMark = 0;
    return true;
}

bool Animator::TakeWay() {
    const AnimatorStates* all = States();
    if (!all) return false;
    for (const AnimatorStates::Way& way : State()->ways)
        if (IsOpen(way) && Leave(way.target)) return Consume(way);
    for (const AnimatorStates::Way& way : all->fromAny)
        if (way.target != state && IsOpen(way) && Leave(way.target)) return Consume(way);
    return false;
}

bool Animator::IsOpen(const AnimatorStates::Way& way) const {
    return (GetInteger(way.parameter) == way.value) == (way.when == AnimatorStates::Way::When::Is);
}

bool Animator::Consume(const AnimatorStates::Way& way) {
    for (Parameter& parameter : parameters)
        if (parameter.name == way.parameter && parameter.isTrigger) parameter.value = 0;
    return true;
}

/// Enters the target state. Some states last no time at all, and a circle of them would never end. So if such a state is to be
/// left for the second time in the same frame, this changes nothing and returns false.
bool Animator::Leave(std::uint32_t target) {
    if (time == startTime) {
        if (std::find(passed.begin(), passed.end(), state) != passed.end()) return false;
        passed.push_back(state);
    }
    if (blend > 0) WritePose();         // the new state blends from this pose
    Enter(target);
    blendLeft = blend;
    kept = blend > 0 ? 1 : 0;
    posedAt = 0;
    return true;
}

// ---- what a clip does

void Animator::ShowPoseAt(float seconds) {
    Bind();
    const double now = std::exchange(time, seconds);
    WritePose();
    time = now;
}

void Animator::Bind() {
    const AnimationClip* shown = Clip();
    isBound = true;
    bound = shown;
    bindings.clear();
    if (!shown) return;
    for (const ClipTrack& track : shown->tracks.list) {
        const ClipTrack::Place place = track.FindBelow(*object);
        bindings.push_back({&track, place.object, place.component, place.field});
    }
}

void Animator::Jump(const Binding& binding, std::uint32_t index) {
    const ClipTrack& track = *binding.track;
    const ClipTrack::Step& step = track.steps[index];
    const bool isSet = bool(step.value[0]);
    if (track.target == ClipTrack::Target::Active) {
        if (binding.object) binding.object->SetActive(isSet);
    } else if (binding.component) {
        if (track.target == ClipTrack::Target::Enabled) binding.component->SetEnabled(isSet);
        else if (track.type->kind == FieldKind::Bool) SetFlag({binding.component, static_cast<bool*>(binding.field), isSet});
        else if (track.type->kind == FieldKind::String) *static_cast<std::string*>(binding.field) = step.text;
        else track.type->copy(binding.field, step.value.data());
    }
}

/// Changes a bool field, but only once in a frame, so that ticks see every value: another change waits for the next frame.
void Animator::SetFlag(const Flag& flag) {
    const bool waits = std::find(changed.begin(), changed.end(), flag.field) != changed.end() ||
                       std::any_of(held.begin(), held.end(), [&](const Flag& other) { return other.field == flag.field; });
    if (waits && held.size() < mostHeld) return held.push_back(flag);
    if (flag.value != *flag.field) changed.push_back(flag.field);
    *flag.field = flag.value;
}

void Animator::ApplyHeld() {
    changed.clear();
    if (held.empty()) return;
    const std::vector<Flag> waiting = std::exchange(held, {});
    for (const Flag& flag : waiting)
        if (flag.component) SetFlag(flag);
}

void Animator::Fire(const ClipEvents::Event& event) {
    const Argument argument{event.number, event.text};
    for (Component* component : object->GetAll<Component>()) {
        const Method* method = component->IsOn() ? component->Class().FindMethod(event.method) : nullptr;
        if (!method) continue;
        try {
            method->call(*component, argument);
        } catch (...) {
            LogCaught(component, event.method.c_str());
        }
    }
}

namespace {

/// The clip's time in seconds: now, and when the pose was last written (`posed`). While a new state blends in, the pose still
/// differs from the clip. The pose that is written now keeps the part `kept` (0..1) of this difference.
struct Moment {
    float time, posed, kept;
};

void Write(SceneObject& target, Vec3 (SceneObject::*get)() const, void (SceneObject::*set)(Vec3),
           const std::vector<ClipTrack::Channel>& channels, const Moment& now) {
    const bool isTurn = get == &SceneObject::LocalAngles;
    const Vec3 old = (target.*get)();
    Vec3 value = old;
    for (const ClipTrack::Channel& channel : channels) {
        float& one = value[channel.index];
        const float difference = now.kept > 0 ? one - channel.curve.Evaluate(now.posed) : 0;
        one = channel.curve.Evaluate(now.time) + now.kept * (isTurn ? DeltaAngle(0, difference) : difference);
    }
    if (value != old) (target.*set)(value);
}

} // namespace

void Animator::WritePose() {
    if (!bound || bound != Clip()) return;      // the clip may have been unloaded
    const Moment now{float(time), float(posedAt), kept};
    for (const Binding& binding : bindings) {
        const std::vector<ClipTrack::Channel>& channels = binding.track->channels;
        SceneObject* target = channels.empty() ? nullptr : binding.object.Get();
        if (!target) continue;
        switch (binding.track->target) {
            case ClipTrack::Target::Position:
                Write(*target, &SceneObject::LocalPosition, &SceneObject::SetLocalPosition, channels, now);
                break;
            case ClipTrack::Target::Angles:
                Write(*target, &SceneObject::LocalAngles, &SceneObject::SetLocalAngles, channels, now);
                break;
            case ClipTrack::Target::Scale:
                Write(*target, &SceneObject::LocalScale, &SceneObject::SetLocalScale, channels, now);
                break;
            default:
                if (!binding.component) break;
                for (const ClipTrack::Channel& channel : channels)
                    static_cast<float*>(binding.field)[channel.index] = channel.curve.Evaluate(now.time);
                if (target->GetPlacement()) target->MarkMoved();        // the field may be a widget's size
        }
    }
    posedAt = time;
    // The pose may be written several times in a frame. Only the first time brings it nearer to the clip.
    if (kept > 0) kept = 1;
}

} // namespace engine
