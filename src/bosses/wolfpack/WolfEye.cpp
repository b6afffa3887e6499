/*
 * Moves an eye in circles, sends it to the reported players in turn and hangs marks on those still
 * alive. One routine, Watch, does the moving: it sweeps while the queue is empty, and otherwise
 * runs Mark for the first player in it. Marks go on without the eye: Tick takes them from players
 * who die, and StopAndReset fades them out. Entries of lockedMarker and marked with the same index
 * belong together.
 */
#include "bosses/wolfpack/WolfEye.h"

#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "input/vibration/VibrationManager.h"
#include "units/Capabilities.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(WolfEye, Component, renderer, lockedMarker, top, bottom, left, right)

static const VaskTimeInformation& eyeClock = VaskTime::gameplayAndFX;

static bool LivesOn(const Ref<IHasHealthHandler>& target) { return target && !target->healthHandler->IsDead(); }

void WolfEye::OnCreate() {
    // The order top, bottom, left, right has to match the arrays in CloseFrame, which pairs them
    // by index.
    for (const Ref<SceneObject>& piece : {top, bottom, left, right}) frameAtRest.push_back(piece->LocalPosition());
    marked.resize(lockedMarker.size());
    Show(0);
}

// ---- calls from the dark wolf

void WolfEye::StartScanningForTargets(Vec3 startPosition) {
    if (watching) watching->Stop();
    targets.clear();
    for (std::size_t i = 0; i < marked.size(); ++i) ResetLockedMarker(i);
    center = Vec2(startPosition);
    scanningTimer = 0;
    object->SetPosition(Vec3(center, 0));
    CloseFrame(0);
    watching = Start(Watch());
}

void WolfEye::TargetSpotted(IHasHealthHandler& target) {
    if (watching) targets.emplace_back(&target);
}

void WolfEye::StopAndReset() {
    if (!watching) return;
    watching->Stop();
    targets.clear();
    CloseFrame(0);
    Start(Hide());
    for (std::size_t i = 0; i < marked.size(); ++i)
        if (marked[i]) Start(FadeOutLockedMarker(i));
}

// ---- scanning

Routine WolfEye::Watch() {
    for (Tween appear(eyeClock, 1); appear; co_await appear.Next()) Show(appear.Part());
    for (;; co_await NextFrame()) {
        while (!targets.empty()) co_await Mark(targets.front());
        Sweep();
    }
}

// Moves the eye in a circle that widens.
void WolfEye::Sweep() {
    constexpr float widening = 3, maxRadius = 3;        // units a second, and units
    // The timer stands still while Mark runs. It gives one turn a second, and the radius reaches
    // its limit after one second: at 0.5 s the point is at (0, -1.5) from the center. On the full
    // circle the point moves at about 18.8 units a second, faster than MoveTo allows, so the eye
    // trails behind it.
    scanningTimer += eyeClock.deltaTime;
    const float angle = 2 * engine::Pi * scanningTimer;
    MoveTo(center + Vec2(std::sin(angle), std::cos(angle)) * std::min(widening * scanningTimer, maxRadius));
}

Routine WolfEye::Mark(Ref<IHasHealthHandler> target) {
    constexpr float lockDuration = 0.5f, isThere = 0.3f;
    const auto place = [&] { return Vec2(target->transform()->Position()); };
    // The position is read anew in each frame, because the player keeps moving. LivesOn has to
    // come first, as place() follows the reference.
    while (LivesOn(target) && glm::distance(Vec2(object->Position()), place()) > isThere) {
        MoveTo(place());
        co_await NextFrame();
    }
    for (Tween lock(eyeClock, lockDuration); lock && LivesOn(target); co_await lock.Next()) {
        object->SetPosition(Vec3(place(), 0));
        // Shut at half time and open again at the end: part 0.25 gives 0.5, part 0.5 gives 1, and
        // part 0.75 gives 0.5 again.
        CloseFrame(engine::PingPong(lock.Part() * 2, 1));
    }
    CloseFrame(0);
    if (LivesOn(target)) AddMarkerTo(*target);
    // Needed for players who died on the way, too, or Watch would take the same one again and
    // again. Until here IsMarking stays true.
    targets.pop_front();
}

void WolfEye::MoveTo(Vec2 place) {
    constexpr float speed = 16;
    object->SetPosition(Vec3(engine::MoveTowards(Vec2(object->Position()), place, speed * eyeClock.deltaTime), 0));
}

void WolfEye::CloseFrame(float part) {
    constexpr float depth = 0.5f;
    static constexpr Vec3 inwards[] = {{0, -1, 0}, {0, 1, 0}, {1, 0, 0}, {-1, 0, 0}};
    const Ref<SceneObject> pieces[] = {top, bottom, left, right};
    for (std::size_t i = 0; i < frameAtRest.size(); ++i) pieces[i]->SetLocalPosition(frameAtRest[i] + inwards[i] * depth * part);
}

Routine WolfEye::Hide() {
    const float before = shown;
    // The duration equals the opacity, so the eye fades as fast as it appears: from 0.4 it takes
    // 0.4 seconds.
    for (Tween vanish(eyeClock, before); vanish; co_await vanish.Next()) Show(before * (1 - vanish.Part()));
}

void WolfEye::Show(float alpha) {
    shown = alpha;
    for (const Ref<engine::SpriteRenderer>& picture : renderer) picture->color.a = alpha;
}

// ---- marks

void WolfEye::AddMarkerTo(IHasHealthHandler& target) {
    const auto free = std::ranges::find_if_not(marked, [](const auto& holder) { return bool(holder); });
    if (free == marked.end()) return;
    *free = &target;
    const auto marker = std::size_t(free - marked.begin());
    VaskUtil::SetParentReset(lockedMarker[marker].Get(), target.transform());
    // A former fade may have left the pictures transparent. The mark is still inactive here, so
    // TintMarker has to search inactive objects as well.
    TintMarker(marker, 1);
    lockedMarker[marker]->SetActive(true);
    VibrationManager::PlayVibration(VibrationType::Misc_Cutscene, VibrationManager::Curves().bossWolfpack.lockTarget, VibrationManager::ALL_PLAYERS);
    Sounds::Play(SoundFxLabel::BossAlarm, {.source = target.transform()});
}

void WolfEye::TintMarker(std::size_t marker, float alpha) const {
    if (!lockedMarker[marker]) return;
    for (auto* picture : lockedMarker[marker]->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) picture->color.a = alpha;
}

void WolfEye::Tick() {
    for (std::size_t i = 0; i < marked.size(); ++i)
        if (marked[i] && !LivesOn(marked[i])) ResetLockedMarker(i);
}

Routine WolfEye::FadeOutLockedMarker(std::size_t marker) {
    // During the next three seconds, Tick or a new scan may free the mark, and another player may
    // get it. The fade then ends and leaves the mark alone.
    const Ref<IHasHealthHandler> holder = marked[marker];
    co_await WaitOn(eyeClock, 2);
    for (Tween fade(eyeClock, 1); fade && marked[marker] == holder; co_await fade.Next()) TintMarker(marker, 1 - fade.Part());
    if (marked[marker] == holder) ResetLockedMarker(marker);
}

void WolfEye::ResetLockedMarker(std::size_t marker) {
    marked[marker] = nullptr;
    if (!lockedMarker[marker]) return;
    lockedMarker[marker]->SetActive(false);
    lockedMarker[marker]->SetParent(object, engine::KeepLocal);
}

} // namespace Vask
