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
/// Switched off, it writes nothing and later goes on from there; when its object was off it begins anew, with its
/// triggers and values as they were. A large step loses nothing: events and jumps come in the order of their time, each
/// event with the pose of its moment. A bool changes at most once a frame, so that ticks see every rise; between two keys
/// it belongs to whoever changes it.
class Animator final : public Component {
public:
    Ref<AnimationClip> clip;                    // all there is, if there are no states
    Ref<AnimatorController> controller;
    std::shared_ptr<AnimatorStates> states;     // its own, in place of a controller
    float speed = 1;                            // 0 freezes it
    float blend = 0;                            // seconds in which places, angles and sizes go over into a new state

    // Names that no transition asks for do nothing.
    /// Stays set until a transition takes it, also while the animator is off.
    void SetTrigger(AnimatorName name) { Set(name, 1, true); }
    void ResetTrigger(AnimatorName name) { Set(name, 0, true); }
    void SetBool(AnimatorName name, bool value) { Set(name, value, false); }
    void SetInteger(AnimatorName name, int value) { Set(name, value, false); }
    bool GetBool(AnimatorName name) const { return GetInteger(name) != 0; }
    int GetInteger(AnimatorName name) const;

    /// At once, from a part (0..1) of its length on. 0 or an empty name: the state that it is in.
    void Play(AnimatorName state = 0, float from = 0);
    /// Back to the entry state.
    void Restart();
    /// For tools: shapes the objects as the present clip does at this time, at once and without its events.
    void ShowPoseAt(float seconds);
    /// Nothing moves and no event comes until it is started, played or restarted, or its object has been off. It stays
    /// switched on, so a trigger that leads out of its state sets it going again too.
    void StopPlayback() { isStopped = true; }
    /// Goes on from where it stopped.
    void StartPlayback() { isStopped = false; }

    /// The hash of its name; 0 for a single clip.
    std::int32_t CurrentState() const;
    bool IsIn(AnimatorName state) const { return CurrentState() == state.hash; }
    /// Seconds at the state's own speed.
    float CurrentLength() const;
    /// That of the entry state; null when it has none.
    const AnimationClip* FirstClip() const;
    /// Null while it is in a state without one.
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
    Stop PlayOn();                              // to the next event or the clip's end
    bool Reach(double moment, double rate);
    bool GoOnFromEnd();
    bool TakeWay();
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
    double time = 0;                            // of the clip
    double startTime = 0;                       // where the state began
    double left = 0;                            // of this frame, seconds
    double posedAt = 0;                         // the time of the clip when its pose was last written
    float blendLeft = 0;
    float kept = 0;                             // the part that this frame leaves of what the pose differs from the clip
    std::uint32_t nextMark = 0;                 // of the clip
    std::uint32_t entries = 0;                  // how often a state was entered
    std::uint16_t timesOff = 0;                 // of the object, when last looked at
    bool isFresh = true;                        // the next frame shows the state's first moment
    bool isStopped = false;
    bool isBound = false;
    Ref<const AnimationClip> bound;             // whose tracks the bindings are for
    std::vector<Binding> bindings;              // one for each track
    std::vector<std::uint32_t> passed;          // states left in this frame in which no time went by
    std::vector<bool*> changed;                 // flags, in this frame
    std::vector<Flag> held;                     // what flags become in later frames
};

/// Step 8 of a frame.
class Animators {
public:
    static void Advance();
};

} // namespace engine
