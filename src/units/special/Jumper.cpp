#include "units/special/Jumper.h"

#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "flow/game/GameController.h"
#include "motion/MotionHandler.h"
#include "motion/formations/SubFormation.h"
#include "save/statistics/AchievementManager.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/WeaponHandler.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(Jumper, Aircraft, jumpPause)

void Jumper::MakeJump(Vec3 nextPosition) {
    if (healthHandler->IsDead()) return;
    EndJump();
    stillness = Hold(Freedom::MOVE);
    jump = Start(Jump(nextPosition));
}

Routine Jumper::Jump(Vec3 nextPosition) {
    constexpr float gone = 1.334f, opening = 0.333f, appearing = 0.333f, snap = 0.1f;       // seconds
    const VaskTimeInformation& clock = VaskTime::gameplayAndFX;
    // `nextPosition` is relative to the parent of the aircraft's row in a formation. Without a row, to the aircraft's own parent.
    const SceneObject* space = (subFormation ? subFormation->object : object)->Parent();
    const Vec3 arrival = space ? space->ToWorld(nextPosition) : nextPosition;
    const Vec3 slot = subFormation && subFormation->Holds(this) ? object->LocalPosition() : Vec3(0);

    Vanish();
    ShowPortal(FXPoolDict::TeleportStart, object->Position(), SoundFxLabel::Crow_TeleportStart);
    for (Tween away(clock, gone); away; co_await away.Next()) ShowPart(1 - away.Part() * gone / snap);
    // Where the aircraft appears again depends on the new direction of its row, which is set by the next frame.
    co_await NextFrame();
    ShowPortal(FXPoolDict::TeleportEnd, arrival + (subFormation ? subFormation->object->DirectionToWorld(slot) : slot), SoundFxLabel::Crow_TeleportEnd);
    if (!subFormation) object->SetLocalPosition(nextPosition);
    co_await WaitOn(clock, opening);
    for (Tween back(clock, appearing); back; co_await back.Next()) ShowPart(back.Part() * appearing / snap);

    if (!subFormation) object->SetLocalPosition(nextPosition);
    Reappear();
    weaponHandler->ResetAllWeaponShootingTimings(true);
    for (Tween start(clock, snap); start; co_await start.Next()) motionHandler->speedModifier = engine::Lerp(0.01f, 1, start.Part());
    co_await WaitOn(clock, jumpPause);
    stillness.Release();
}

// Shows the aircraft at a part of its size. Hovering changes the scale at the same time, so this function multiplies the scale
// instead of setting it. The factor is never 0, because the scale could not grow again from 0.
void Jumper::ShowPart(float part) {
    const float former = std::exchange(shownPart, std::clamp(part, 0.001f, 1.0f));
    object->SetLocalScale(object->LocalScale() / former * shownPart);
}

void Jumper::Vanish() {
    for (Freedom freedom : {Freedom::BE_HURT, Freedom::BE_TOUCHED, Freedom::FIRE}) absence.push_back(Hold(freedom));
}

void Jumper::Reappear() {
    if (absence.empty()) return;
    ShowPart(1);
    absence.clear();
}

void Jumper::ShowPortal(FXPoolDict effect, Vec3 position, SoundFxLabel sound) {
    Ref effects = EffectsPool::Instance();
    if (const auto portal = effects ? effects->Get(effect, this, RelativeHeight::OVER, nullptr, true, RelativeHeight::SAME) : nullptr)
        portal->effectObject->SetPosition(position);
    Ref game = GameController::Instance();
    if (game && (game->currentGameState() == GameState::GAMEPLAY || game->currentGameState() == GameState::CUTSCENE))
        Sounds::Play(sound, {.source = object});
}

void Jumper::EndJump() {
    Stop(jump);
    Reappear();
    stillness.Release();
}

void Jumper::BackToPool(bool countsForAchievements) {
    EndJump();
    Aircraft::BackToPool(countsForAchievements);
    if (Ref achievements = AchievementManager::Instance(); achievements && IsDead) achievements->AddProgress("com.norvi.vask2.birdwhisperer", 1);
}

// Ends a jump, unless the handlers that EndJump needs are gone: at the end of a level they may be destroyed before the aircraft.
void Jumper::OnDeactivated() {
    if (healthHandler && colliderHandler && shootingHandler && motionHandler) EndJump();
    Aircraft::OnDeactivated();
}

} // namespace Vask
