/*
 * Alternates between wandering by day and a timed night. Fight counts the wandering time, steers
 * to the middle and starts the Night routine, which then runs the show: BeginNight darkens the
 * scene and registers the undo steps, LookForOffenders fills targetsForPunishment, Punish aims a
 * gun at the marked pilots, and EndNight cleans up. While isNight is set, Fight does nothing. The
 * effects are split between `darkness` and `spell` because the light returns before the punishment
 * is over.
 */
#include "bosses/wolfpack/DarknessWolf.h"

#include "bosses/common/BossWeapon.h"
#include "bosses/wolfpack/Boss_WolfPack.h"
#include "bosses/wolfpack/WolfEye.h"
#include "core/time/Waits.h"
#include "core/types/GameConstants.h"
#include "flow/game/GameController.h"
#include "input/Player.h"
#include "input/PlayerInput.h"
#include "input/PlayerInputManager.h"
#include "motion/MotionHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/health/WeakSpot.h"
#include "weapons/guns/ShootingHandler.h"
#include "weapons/guns/Weapon.h"
#include "weapons/missiles/BossMissiles.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"
#include "world/screen/ScreenEffects.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

DarknessWolf::DarknessWolf(Boss_WolfPack& pack, const WolfParts& wolfParts, std::vector<Ref<BossWeapon>> weapons,
                           std::vector<Ref<BossWeapon>> judgementWeapons)
    : Wolf(pack, wolfParts, std::move(weapons)), wolfEye(parts.body->GetInChildren<WolfEye>(engine::WithInactive)) {
    // Takes the eye off the wolf's body, so that the body's movement no longer carries it along.
    wolfEye->object->SetParent(BattleArea::Instance()->MissionRelated.Get(), engine::KeepWorld);
    const std::vector<WINGMAN_NAME> pilots = GameConstants::GetCampaignWingmanNames(CampaignFaction::AXIS, true);
    // Pairs guns and pilots by index, and the shorter list decides: with five guns and four
    // pilots, the fifth gun gets no judge. A pilot without a judge is skipped in Punish.
    for (std::size_t i = 0; i < std::min(judgementWeapons.size(), pilots.size()); ++i) {
        // The callback added below keeps this judge's address. A deque leaves its elements in
        // place when it grows at the end, while a vector could move them and leave the callbacks
        // pointing nowhere.
        Judge& judge = personalJudgment.emplace_back();
        judge.convict = pilots[i];
        judge.weapon = judgementWeapons[i];
        judge.weapon->shootingHandler->SetNewActivationDelay(0, false);
        judge.weapon->shootingHandler->projectileModifications.Add(&judge, &Judge::Sentence);
    }
    DisableJudgementWeapons();
}

void DarknessWolf::Judge::Sentence(Projectile* missile) {
    // The cast gives null for other kinds of projectile, which then pass unchanged.
    auto* judgement = dynamic_cast<JudgementMissile*>(missile);
    if (judgement) judgement->SentenceConvict(WingmanManager::Instance()->GetWingman(convict, false));
}

// The base class does not know these guns, so Wolf::ToggleShooting does not reach them. They are
// switched on in Punish and off again here.
void DarknessWolf::DisableJudgementWeapons() {
    for (const Judge& judge : personalJudgment) judge.weapon->shootingHandler->ToggleShooting(false, true);
}

// ---- by day

void DarknessWolf::Arrive() {
    Wolf::Arrive();
    actionTimer = accelerationTimer = 0;
}

// Wanders for some time, flies to the middle and begins a night. In phase 3, when all wolves fight together, the wolf waits for
// the alpha's signal instead.
void DarknessWolf::Fight(float deltaTime) {
    constexpr float isThere = 0.3f;
    if (isNight) return;
    // The alpha's signal skips the wandering, the flight to the middle and the phase 3 check, so
    // the night begins wherever the wolf is.
    if (!externalDarknessTrigger) {
        if (combinedAssault) return;
        // Wander is what advances this timer. Once the time is up, the timer stands still, and
        // later frames go on to the flight below until Arrive or EndNight resets it.
        if (actionTimer < boss.wolfDarknessIdleDuration) return Wander(deltaTime);
        activeTarget->SetPosition(BattleArea::Instance()->object->Position());
        if (glm::distance(Vec2(weakSpot->motionHandler->realPosition), Vec2(activeTarget->Position())) > isThere) return;
    }
    night = boss.Start(Night());
}

// Moves the wolf's target from edge to edge of a box, slower before each turn.
void DarknessWolf::Wander(float deltaTime) {
    constexpr Vec2 box(3, 2), topSpeed(5, 2);
    constexpr float brakingDistance = 2.5f;
    const auto strafe = [&](float from, float edge, float speed, bool& forward) {
        // Turning round before the distance is measured makes `left` the whole width of the box, 6
        // for x, instead of 0 at the edge.
        if (forward ? from >= edge : from <= -edge) forward = !forward;
        const float left = forward ? edge - from : edge + from;
        // Braking starts 2.5 units before the edge. At x = 2, flying right, 1 unit is left, so the
        // curve is read at 1 / 2.5 = 0.4.
        const float braking = boss.moveSmoothCurve.Evaluate(std::min(left / brakingDistance, 1.0f));
        // The speed builds up over the first second after Arrive or EndNight: half a second in,
        // the wolf has half its speed.
        const float step = speed * std::min(accelerationTimer, 1.0f) * braking * deltaTime;
        return forward ? from + step : from - step;
    };
    actionTimer += deltaTime;
    accelerationTimer += deltaTime;
    const Vec3 place = activeTarget->Position();
    activeTarget->SetPosition({strafe(place.x, box.x, topSpeed.x, strafeRight), strafe(place.y, box.y, topSpeed.y, strafeUp), place.z});
}

// ---- by night

Routine DarknessWolf::Night() {
    constexpr float warning = 2, betweenLooks = 0.1f, punishment = 1;
    const VaskTimeInformation& clock = *boss.timeRef;
    BeginNight();
    co_await WaitOn(clock, warning);

    isJudging = true;
    // Takes the first positions after the warning, so movement during the warning goes unpunished.
    WatchPlayers();
    float sinceLastLook = 0;
    // The warning counts towards the duration: with a duration of 8 seconds, players are judged
    // for 6. The night lasts longer if the eye is still marking somebody.
    for (float time = warning; time < boss.wolfDarknessFreezeDuration || wolfEye->IsMarking(); time += clock.deltaTime) {
        sinceLastLook += clock.deltaTime;
        const bool looksForMovement = sinceLastLook > betweenLooks;
        // Firing and the special button are checked every frame, movement only once more than 0.1
        // seconds have passed since the last look.
        LookForOffenders(looksForMovement);
        if (looksForMovement) sinceLastLook = 0;
        co_await NextFrame();
    }
    isJudging = false;
    wolfEye->StopAndReset();
    SpareTheOthers();
    co_await NextFrame();                       // the spared pilots are protected only from the next frame on
    darkness.Undo();
    Punish();
    co_await WaitOn(clock, punishment);
    // Cleared first, because EndNight would otherwise stop the very routine that is calling it.
    night = nullptr;
    EndNight();
}

void DarknessWolf::BeginNight() {
    isNight = true;
    // Uses up the alpha's signal, so the next early night needs a new one.
    externalDarknessTrigger = false;
    targetsForPunishment.clear();
    ToggleShooting(false);
    spell.Hold(*weakSpot, Freedom::BE_HURT);
    spell.SoundMix(SnapshotType::SLOW_DOWN);
    boss.BringTheNight(darkness);

    if (const Ref screen = ScreenEffects::Instance()->backgroundFx) {
        // The returned number stands for this tint, and the undo step hands it back to end the
        // same one.
        const int tint = screen->ColorizeFXBackground(ScreenFxPriority::MIDDLE, 0.5f, boss.wolfDarknessFreezeDuration, Boss_WolfPack::nightColor);
        darkness.OnUndo(screen, [tint](ScreenFxCanvas& canvas) { canvas.EndColorizeFXBackground(tint); });
    }
    if (const Ref weather = GameController::Instance()->weatherManager) {
        weather->ToggleWeather(false, 1, false);
        darkness.OnUndo(weather, [](WeatherManager& same) { same.ToggleWeather(true, 1, false); });
    }
    wolfEye->StartScanningForTargets(parts.body->Position());
}

void DarknessWolf::EndNight() {
    // Night calls this at its end, but others may call it earlier. The first call does the work,
    // and later ones return here.
    if (!std::exchange(isNight, false)) return;
    isJudging = false;
    if (night) night->Stop();
    wolfEye->StopAndReset();
    darkness.Undo();
    spell.Undo();
    DisableJudgementWeapons();
    actionTimer = accelerationTimer = 0;
    // A wolf that was beaten or killed during the night keeps its guns silent.
    if (state == WolfState::ACTIVE && IsAlive()) ToggleShooting(true);
}

void DarknessWolf::WatchPlayers() {
    wingmanChecks.clear();
    for (const PlayerAircraft* player : WingmanManager::Instance()->GetLivingPlayers())
        wingmanChecks[player] = Vec2(player->motionHandler->realPosition);
}

bool DarknessWolf::HasMoved(const PlayerAircraft* player) const {
    constexpr float tolerance = 0.316f;         // units between two looks that do not count as movement
    const auto before = wingmanChecks.find(player);
    // A player without a position from the last look counts as still. At a little over 0.1 seconds
    // between looks, the tolerance lets speeds of up to about 3 units per second pass.
    return before != wingmanChecks.end() && glm::distance(before->second, Vec2(player->motionHandler->realPosition)) > tolerance;
}

// Marks players who fire, press the special button or move. On a touch screen, one finger steers all players. Their aircraft may
// still be catching up when the finger rests, so movement only counts while the leading aircraft moves, too.
void DarknessWolf::LookForOffenders(bool looksForMovement) {
    const bool isSteered = looksForMovement && HasMoved(GameController::Instance()->inputManager->LeadingAircraft());
    for (PlayerAircraft* player : WingmanManager::Instance()->GetLivingPlayers()) {
        if (player->state != WingmanState::ACTIVE || std::ranges::count(targetsForPunishment, Ref(player))) continue;
        const PlayerInput& input = *player->player->input;
        if (!(isSteered && HasMoved(player)) && !input.GetFireState() && !input.IsSpecialPressed()) continue;
        targetsForPunishment.emplace_back(player);
        wolfEye->TargetSpotted(*player);
    }
    // Stored after the loop, which still needs the old positions for its comparisons.
    if (looksForMovement) WatchPlayers();
}

// Protects pilots who have kept still, because a wolf may come out of the dark right where they are.
void DarknessWolf::SpareTheOthers() {
    for (Wingman* pilot : WingmanManager::Instance()->GetGoodGuys(false, false))
        if (std::ranges::find(targetsForPunishment, pilot, &Ref<PlayerAircraft>::Get) == targetsForPunishment.end())
            spell.Hold(*pilot, Freedom::BE_TOUCHED);
}

void DarknessWolf::Punish() {
    for (const Ref<PlayerAircraft>& offender : targetsForPunishment) {
        const auto judge = std::ranges::find(personalJudgment, offender->wingmanName, &Judge::convict);
        if (offender->healthHandler->IsDead() || judge == personalJudgment.end()) continue;
        // Altitude and target are set at the moment of firing, since the formation may have
        // changed since the gun was last used.
        judge->weapon->altitude = WingmanManager::Instance()->FormationAltitude();
        judge->weapon->defaultWeapon()->ChangeTarget(WingmanManager::Instance()->GetSpecificWingmanTarget(offender->wingmanName));
        judge->weapon->defaultWeapon()->ResetWeaponAndShoot(false, false);
        judge->weapon->shootingHandler->ToggleShooting(true, true);
    }
}

} // namespace Vask
