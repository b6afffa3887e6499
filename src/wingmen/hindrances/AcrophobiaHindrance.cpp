/*
 * Takes a pilot through a panic, from the first trembling to the return to the squad. ShowSymptoms
 * prepares it, NegativeEffect installs the fleeing motion and the listeners, and
 * NegativeEffectCleanUp brings the aircraft back. AcrophobiaMotion freezes first, then flees, and
 * never returns to the freeze. If a player panics, each player death can decide whether the level
 * is lost.
 */
#include "wingmen/hindrances/AcrophobiaHindrance.h"

#include "core/constants/Hindrances.h"
#include "core/types/SoundFxLabel.h"
#include "database/levels/LevelData.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "save/statistics/ScoreCalculator.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(AcrophobiaHindrance, Hindrance)

void AcrophobiaHindrance::HindranceSpecificSetup(const Info& hindranceInfo) {
    settings = Take(hindranceInfo.hindranceAcrophobia);
    stayActiveTillTrigger = true;
}

void AcrophobiaHindrance::ShowSymptoms() {
    Wingman& wingman = *affectedWingman;
    untilEnd.Tremble(wingman, 50, 0.1f, 0.5f);
    untilEnd.Discolor(wingman, GameConstants::Hindrances::PALE_COLOR, 1);
    untilEnd.Hold(wingman, Freedom::USE_SKILLS);
    // Kept in a set of its own, so that CheckForGameOver can lift this protection while the
    // changes in untilEnd stay.
    safety.Hold(wingman, Freedom::BE_HURT);
    untilStart.Hold(wingman, Freedom::MOVE);
}

void AcrophobiaHindrance::TriggerSfx() { PlaySound(SoundFxLabel::HindranceAcrophobia); }

static bool MayAnotherPlayerFlyOn() {
    return WingmanManager::Instance()->GetLivingPlayerCount() > 1 || GameController::Instance()->availablePlayerExtraLives > 0;
}

void AcrophobiaHindrance::NegativeEffect() {
    Hindrance::NegativeEffect();
    Ref game = GameController::Instance();
    const auto player = affectedWingman.As<PlayerAircraft>();
    // If nobody else can fly on, a player's panic loses the level at once. Otherwise the decision
    // is put off, and each later death of a player is checked.
    if (!player) HandOnLead();
    else if (!MayAnotherPlayerFlyOn()) game->GameLost(player.Get(), BattleArea::Instance()->object);
    else untilEnd.Listen(game, &GameController::OnPlayerDeath, {this, &AcrophobiaHindrance::CheckForGameOver});

    untilEnd.Listen(game, &GameController::OnWingmanDeath, {this, &AcrophobiaHindrance::ScoreReduction});
    untilEnd.Fly(*affectedWingman, std::make_shared<AcrophobiaMotion>(affectedWingman.Get(), settings.initialFreezeDuration));
    untilEnd.DimPlayerDisplay(*affectedWingman);
}

void AcrophobiaHindrance::CheckForGameOver(Aircraft* dyingAircraft) {
    auto* last = dynamic_cast<PlayerAircraft*>(dyingAircraft);
    if (!last || MayAnotherPlayerFlyOn()) return;
    safety.Undo();
    GameController::Instance()->GameLost(last, BattleArea::Instance()->object);
}

void AcrophobiaHindrance::DeActivate() {
    // Two deaths leave 3 - 2 = 1 out of 3 for the reward. A third makes it 0, and nothing is paid.
    if (active && deadCountStart > 0)
        Reward(BonusScoreConditionType::LIVES, float(deadCountStart), bonusLives, WingmanManager::Instance()->leader->object);
    Hindrance::DeActivate();
}

// Takes the aircraft to the squad's altitude, which may have changed during the panic. A dead computer pilot has no altitude, and
// will come back at the squad's anyway.
void AcrophobiaHindrance::NegativeEffectCleanUp() {
    safety.Undo();
    Ref wingmen = WingmanManager::Instance();
    if (affectedWingman->altitude) wingmen->ChangeWingmanAltitude(affectedWingman.Get(), wingmen->FormationAltitude(), 1.5f, true);
    Hindrance::NegativeEffectCleanUp();
}

// ---- how the frightened pilot flies

AcrophobiaMotion::AcrophobiaMotion(IHasMotion* movingObject, float freezeDuration)
    : BasicFlightMotion(movingObject, FACING::ANGLE, 90), freezeDuration(freezeDuration), parallaxSpeedModifier(GetParalaxSpeed()) {
    returnsGlobalPosition = true;
}

// Compares altitudes by address and gives -1 for none of the three. The constructor calls this
// once, so a later change of altitude does not alter the drift.
float AcrophobiaMotion::GetParalaxSpeed() const {
    const Vec3 speeds = GameController::Instance()->currentLevelData->parallaxSpeeds;
    const ALTITUDE* altitude = movingObject->altitude;
    return altitude == &ALTITUDE::HIGH ? speeds.z : altitude == &ALTITUDE::MIDDLE ? speeds.y : altitude == &ALTITUDE::LOW ? speeds.x : -1;
}

void AcrophobiaMotion::UpdateBaseMotion() {
    newPosition = Moved().Position();
    if (state == AcrophobiaMotionStates::FREEZE) Freeze();
    else newPosition = engine::MoveTowards(newPosition, hidingPlace, Speed() * 0.5f * DeltaTime());
}

void AcrophobiaMotion::Freeze() {
    // With a scroll speed of 10 and a modifier of 0.8, the aircraft sinks by 10 * 0.5 * 0.8 = 4
    // units a second.
    newPosition.y -= CameraSystem::Instance()->GetLevelScrollSpeed() * 0.5f * parallaxSpeedModifier * DeltaTime();
    if ((delayTimer += DeltaTime()) < freezeDuration) return;
    Ref battleArea = BattleArea::Instance();
    const engine::Bounds& area = battleArea->battleAreaExtendedBounds;
    state = AcrophobiaMotionStates::RUN_AWAY;
    // Copying the whole position keeps the height reached at the end of the freeze, so the flight
    // is purely sideways. Exactly in the middle, the lower x edge is taken.
    hidingPlace = newPosition;
    hidingPlace.x = newPosition.x > battleArea->object->Position().x ? area.Max().x : area.Min().x;
}

} // namespace Vask
