/*
 * Runs one step of the engine as a fixed sequence of stages, and passes news about the whole
 * program on to components. Input and clock move first, then the registered hooks run, then ticks,
 * routines, animators and particles. Sound, canvases and drawing work with the outcome, and
 * freeing comes last, after the picture.
 */
#include "engine/app/Frame.h"

#include "engine/animation/Animator.h"
#include "engine/content/Loading.h"
#include "engine/draw/Drawing.h"
#include "engine/input/Input.h"
#include "engine/object/Callback.h"
#include "engine/object/Calls.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"
#include "engine/object/Demolition.h"
#include "engine/object/Routines.h"
#include "engine/object/Scene.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/sound/Sound.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Pointer.h"

namespace engine {

namespace {

// Built at its first use, so a static FrameHook in another source file can register before main,
// whatever the order of static initialization.
std::vector<void (*)()>& Hooks() {
    static std::vector<void (*)()> hooks;
    return hooks;
}

} // namespace

FrameHook::FrameHook(void (*call)()) { Hooks().push_back(call); }

void Frame::Step(void (*draw)(), float seconds) {
    Input::Advance();
    Time::Advance(seconds);
    for (auto* hook : Hooks()) hook();
    Loading::Finish();
    Pointer::Dispatch();

    Calls::FirstTicks();
    Calls::Ticks();
    Routines::Resume();
    Animators::Advance();
    ParticleSystems::Advance();
    Calls::FirstTicks();
    Calls::LateTicks();
    ParticleSystems::AdvanceNewOnes();

    Sound::Update();
    Canvas::UpdateAll();
    Drawing::Update();
    if (draw) draw();

    Routines::ResumeAtEndOfFrame();
    Demolition::Run();
    Scene::FreeUnloaded();
}

namespace {

template<class Call>
void TellAll(ClassInfo::Callbacks callback, const char* name, const Call& call) {
    // Collected before any call, because a callback may create or destroy components and so change
    // the instances being walked.
    std::vector<Ref<Component>> listeners;
    for (const ClassInfo* type : ClassInfo::All())
        if (type->callbacks & callback) listeners.insert(listeners.end(), type->instances.begin(), type->instances.end());
    for (const Ref<Component>& listener : listeners) {
        // Tested right before the call, since an earlier listener may have destroyed this one or
        // switched it off.
        if (!listener || !listener->IsOn()) continue;
        try {
            call(*listener);
        } catch (...) {
            LogCaught(listener.Last(), name);
        }
    }
}

} // namespace

void Frame::Quit() {
    TellAll(ClassInfo::HasAppQuit, "OnAppQuit", [](Component& component) { component.OnAppQuit(); });
}

static bool isFocused = true;

bool Frame::HasFocus() { return isFocused; }

void Frame::Focus(bool hasFocus) {
    // Set first, so that HasFocus already gives the new state inside OnFocus.
    isFocused = hasFocus;
    TellAll(ClassInfo::HasFocus, "OnFocus", [=](Component& component) { component.OnFocus(hasFocus); });
}

void Frame::Reset() {
    isFocused = true;
    Scene::UnloadAll();
    Demolition::Forget();
    Routines::ResumeAtEndOfFrame();
    Input::Reset();
    Pointer::Reset();
    Time::Reset();
}

} // namespace engine
