#pragma once

#include "engine/animation/AnimationClip.h"
#include "engine/animation/AnimatorController.h"
#include "engine/base/Hash.h"
#include "engine/object/Component.h"

#include <memory>
#include <vector>

namespace engine {

/// The name of a state or parameter, or its hash.
struct AnimatorName {
    AnimatorName(std::string_view name) : hash(Hash(name)) {}
    AnimatorName(const char* name) : hash(Hash(name)) {}
    AnimatorName(const std::string& name) : hash(Hash(name)) {}
    AnimatorName(std::int32_t hash) : hash(hash) {}
    std::int32_t hash;
};

/// Plays clips on its object and those below, after all ticks and routines and before the late ticks, in scaled time.
///
/// A disabled animator stands still, and goes on from there once it is enabled. After its object was inactive it restarts, but
/// keeps its parameters.
///
/// Bools, texts and other values without a curve jump at their keys. Such a jump is called a step. A long frame skips no steps or
/// events: they come in the order of their time, each event with the pose of its moment. A clip changes a component's bool field
/// at most once a frame, so that ticks see every change; between two keys, other code may change the field too.
class Animator final : public Component {
public:
    Ref<AnimationClip> clip;                    // played if the animator has no states
    Ref<AnimatorController> controller;
    std::shared_ptr<AnimatorStates> states;     // the animator's own states, used instead of the controller's
    float speed = 1;                            // 0 freezes it
    float blend = 0;                            // seconds in which position, angles and scale blend into a new state

    // Parameters, on which the transitions between states depend. Unknown names do no harm.
    /// A trigger stays set until a transition uses it, even while the animator is disabled.
    void SetTrigger(AnimatorName name) { Set(name, 1, true); }
    void ResetTrigger(AnimatorName name) { Set(name, 0, true); }
    void SetBool(AnimatorName name, bool value) { Set(name, value, false); }
    void SetInteger(AnimatorName name, int value) { Set(name, value, false); }
    bool GetBool(AnimatorName name) const { return GetInteger(name) != 0; }
    int GetInteger(AnimatorName name) const;

    /// Enters a state at `from` (0..1) of its length. 0 or an empty name restarts the current state; unknown names do nothing.
    void Play(AnimatorName state = 0, float from = 0);
    /// Goes back to the first state.
    void Restart();
    /// Applies the current clip's curves as they are at this time, but no steps or events. The clip goes on from its own time.
    void ShowPoseAt(float seconds);
    /// Freezes the pose and stops events until `StartPlayback`, `Play` or `Restart`, or until the object is activated anew.
    /// Transitions still work, so a trigger that leads to another state ends the stop too.
    void StopPlayback() { isStopped = true; }
    /// Ends `StopPlayback`: the clip goes on from where it stopped.
    void StartPlayback() { isStopped = false; }

    /// The hash of the state's name; 0 if there are no states.
    std::int32_t CurrentState() const;
    bool IsIn(AnimatorName state) const { return CurrentState() == state.hash; }
    /// How long the current clip takes at the state's own speed, in seconds.
    float CurrentLength() const;
    /// The clip of the first state, or `clip` if there are no states; may be null.
    const AnimationClip* FirstClip() const;
    /// Null in a state without a clip.
    const AnimationClip* CurrentClip() const { return Clip(); }
    /// 0 or 1: one state plays at a time.
    int PlayingClipCount() const { return Clip() && !isStopped ? 1 : 0; }
    /// Seconds into the clip.
    float CurrentTime() const { return float(time); }

    void OnActivated() override;
    void OnDeactivated() override;

private:
    friend class Animators;

    struct Parameter {
        std::int32_t name;
        std::int32_t value;
        bool isTrigger;
    };
    struct Binding {
        const ClipTrack* track;
        Ref<SceneObject> object;
        Ref<Component> component;
        void* field = nullptr;
    };
    struct Flag {
        Ref<Component> component;
        bool* field;
        bool value;
    };
    enum class Stop { Event, End, NoTimeLeft };

    void Set(AnimatorName name, std::int32_t value, bool isTrigger);
    const AnimatorStates* States() const;
    const AnimatorStates::State* State() const;
    const AnimationClip* Clip() const;
    void Enter(std::uint32_t newState);

    void Advance(float seconds);
    Stop PlayOn();                              // to the next event, the clip's end, or the end of the frame's time
    bool Reach(double moment, double rate);
    bool GoOnFromEnd();                         // into the next state or a new loop; false if there is neither
    bool TakeWay();                             // takes the first transition whose condition is met; false if there is none
    bool IsOpen(const AnimatorStates::Way& way) const;
    bool Consume(const AnimatorStates::Way& way);
    bool Leave(std::uint32_t target);

    void Bind();
    void Jump(const Binding& binding, std::uint32_t index);
    void SetFlag(const Flag& flag);
    void ApplyHeld();
    void Fire(const ClipEvents::Event& event);
    void WritePose();

    std::vector<Parameter> parameters;
    std::uint32_t state = 0;                    // index
    double time = 0;                            // seconds into the clip
    double startTime = 0;                       // `time` when the state was entered
    double left = 0;                            // seconds of this frame that are not played yet
    double posedAt = 0;                         // `time` when the pose was last written
    float blendLeft = 0;                        // seconds until the new state has blended in
    // While a new state blends in, the pose still differs from the clip. The next pose keeps this part (0..1) of the difference.
    float kept = 0;
    std::uint32_t nextMark = 0;                 // index of the next step or event in the clip's `Marks`
    std::uint32_t entries = 0;                  // how often a state was entered
    std::uint16_t timesOff = 0;                 // the object's `TimesSwitchedOff` when last looked at
    bool isFresh = true;                        // the next frame shows the clip as it is at `time`, and no time passes in it
    bool isStopped = false;
    bool isBound = false;
    Ref<const AnimationClip> bound;             // the clip that the bindings belong to
    std::vector<Binding> bindings;              // one for each track
    std::vector<std::uint32_t> passed;          // states that were left in this frame without any time spent in them
    std::vector<bool*> changed;                 // bool fields that have changed in this frame
    std::vector<Flag> held;                     // changes of bool fields that wait for a later frame
};

/// Advances all animators, once a frame.
class Animators {
public:
    static void Advance();
};

} // namespace engine
