/*
 * Runs the squad's formation around its leader: three places, each with an anchor object made
 * under the leader and room for one wingman. Initialize picks the leader and builds the anchors,
 * and UpdateMe does nothing before that has succeeded. AdjustAnchors derives the anchor positions
 * and the formation's extent from radii, altitude, spread and scaling progress. It runs again when
 * a wingman joins or is deregistered, the spread is toggled, the lead passes on or the size is
 * asked for.
 */
#include "wingmen/WingmanManager.h"

#include "core/constants/Wingmen.h"
#include "core/types/GameConstants.h"
#include "database/levels/LevelData.h"
#include "database/units/AircraftData.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/drones/ArmyMemberController.h"
#include "weapons/guns/ShootBehaviours.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/DodgeAbility.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

FIELDS(WingmanManager, UpdateBaseMono, spreadOutDistance, layerChangeFX)

enum Place : std::size_t { Left, Behind, Right };

WingmanManager::~WingmanManager() = default;

// ---- set-up

void WingmanManager::Initialize() {
    Ref game = GameController::Instance();
    const std::vector<PlayerAircraft*> players = GetActivePlayerAircrafts();
    // A failed check leaves isInitialized false, so a later call can try again. After a success,
    // further calls do nothing.
    if (isInitialized || players.empty() || !game || !game->currentLevelData) return;
    const LevelData& level = *game->currentLevelData;
    // The leader and its altitude are set before the anchors, which need the one as their parent
    // and the other for their spacing.
    leader = players.front();
    currentFormationAltitude = leader->altitude;
    SetupAnchors();
    SetupWingmanData(level);
    SetupPlayerHindrances();
    ChangeAltitude(ALTITUDE::GetAltitudeFromEnum(level.initialPlayerAltitudeEnum), 0.01f, true, false);
    SetupTargets();
    SetupLayerChangeFX();
    if (game->armyMemberController) game->armyMemberController->GenerateArmy();
    SetupGhostScreenEffect();
    blockExecutionAtRespawn = level.blockExecutionAtDeath;
    isInitialized = true;
}

void WingmanManager::SetupAnchors() {
    for (std::size_t i = 0; i < places; ++i)
        wingmanAnchor[i] = SceneObject::Make(engine::ToText("Wingman Anchor ", i), leader->object);
    puppeteerAnchor = SceneObject::Make("Pupeteer Anchor", leader->object);
    // Has to come last, because AdjustAnchors returns at once while puppeteerAnchor is null.
    AdjustAnchors();
}

void WingmanManager::SetupLayerChangeFX() {
    Ref camera = CameraSystem::Instance();
    if (!layerChangeFX || !camera) return;
    // The field holds the template before this line and the copy attached to the camera after it,
    // so this must run just once. The check of isInitialized in Initialize sees to that.
    layerChangeFX = engine::Instantiate(layerChangeFX->object, camera->object)->Get<engine::ParticleSystem>();
}

void WingmanManager::UpdateMe() {
    if (!isInitialized) return;
    if (scalingChange >= 0) UpdateAnchorScaling();
    for (const Ref<FormationTarget>& target : formationTargetsToUpdate)
        if (target) target->UpdateTarget();
}

// ---- places

// Returns the radius of the aircraft at a place. Returns 0 if there is none, if it is dead, or if it has left the formation
// because of a hindrance.
float WingmanManager::CountedRadius(std::size_t place) const {
    const Wingman* wingman = activeWingmanAtPosition[place].Get();
    if (!wingman || wingman->GetCurrentHealth() <= 0) return 0;
    if (wingman->hindrance && wingman->hindrance->blockWingmanAnchorUpdate()) return 0;
    return wingman->radius();
}

float WingmanManager::SizeOnTheWay() const {
    if (scalingChange <= 0 || scalingTimer >= anchorScalingDuration) return 1;
    // Starts at the reciprocal of the change and grows or shrinks to 1. With a scalingChange of 2,
    // the offsets begin at 0.5 of their final length and are at 0.75 halfway through. The check
    // above also keeps a change or duration of 0 out of the divisions.
    return engine::Lerp(1 / scalingChange, 1, scalingTimer / anchorScalingDuration);
}

void WingmanManager::AdjustAnchors() {
    using namespace GameConstants::Wingmen;
    if (!leader || !puppeteerAnchor) return;
    const float scale = currentFormationAltitude ? float(currentFormationAltitude->scaleFactor) : 1;
    const float spacing = FORMATION_SPACING * scale;
    const float own = leader->radius();
    const float left = FLANK_WINGMAN_SCALE_FACTOR * CountedRadius(Left);
    const float behind = MIDDLE_WINGMAN_SCALE_FACTOR * CountedRadius(Behind);
    const float right = FLANK_WINGMAN_SCALE_FACTOR * CountedRadius(Right);
    // Takes the wider of the leader and the wingman behind, so that a flank clears both. With a
    // radius of 1, an own radius of 2, a smaller one behind and a spacing of 4, the sum is 1 + 2 +
    // 2 = 5 before the factor. For an empty flank it is 2.
    const auto aside = [&](float radius) {
        return FORMATION_LEFT_RIGHT_SPACE_MOD * (radius + std::max(own, behind) + (radius > 0 ? 0.5f * spacing : 0));
    };

    const float onTheWay = SizeOnTheWay();
    std::array<Vec3, places> position{Vec3(-aside(left), -spacing, 0), Vec3(0, -(own + behind), 0), Vec3(aside(right), -spacing, 0)};
    // Asks whether the place is taken, not for the counted radius, so a dead wingman who still
    // holds it keeps this gap open.
    if (activeWingmanAtPosition[Behind]) position[Behind].y -= FORMATION_BOTTOM_SPACE_MOD * spacing;
    // Places with a counted radius of 0 do not move outwards. The puppeteer's anchor keeps its
    // last position during the spread.
    if (spreadOut) {
        const float distance = spreadOutDistance * scale;
        if (left > 0) position[Left].x -= distance;
        if (behind > 0) position[Behind].y -= distance;
        if (right > 0) position[Right].x += distance;
    } else {
        puppeteerAnchor->SetLocalPosition({0, (own + spacing + scale) * onTheWay, 0});
    }
    // Locked means that the anchor follows this layout. An unlocked one is left where it is.
    for (std::size_t i = 0; i < places; ++i)
        if (lockWingmanAnchor[i] && wingmanAnchor[i]) wingmanAnchor[i]->SetLocalPosition(position[i] * onTheWay);
    // The extents are in the order right, front, left, behind, the last two negative. They leave
    // out onTheWay, so they describe the formation at its full size even while it is still
    // scaling.
    internalFormationSize = {position[Right].x + right, own, position[Left].x - left, position[Behind].y - behind};
}

Vec4 WingmanManager::formationSize() {
    // Recalculated on request, because CountedRadius reads health and hindrances, which may have
    // changed since the last layout.
    AdjustAnchors();
    return internalFormationSize;
}

void WingmanManager::ToggleFormationSpread(bool spread) {
    spreadOut = spread;
    AdjustAnchors();
}

Vec2 WingmanManager::SpreadAt(std::size_t place) const {
    static constexpr Vec2 outwards[places] = {{-1, 0}, {0, -1}, {1, 0}};
    return spreadOut ? outwards[place] * spreadOutDistance : Vec2(0);
}

void WingmanManager::ToggleAnchor(const SceneObject* anchor, bool locked) {
    for (std::size_t i = 0; i < places; ++i)
        if (wingmanAnchor[i] && wingmanAnchor[i].Get() == anchor) lockWingmanAnchor[i] = locked;
}

int WingmanManager::GetWingmanID(const Wingman* wingman) const {
    // Without the test for null, a null wingman would match the first empty place instead of
    // giving -1.
    for (std::size_t i = 0; i < places; ++i)
        if (wingman && activeWingmanAtPosition[i].Get() == wingman) return int(i);
    return -1;
}

SceneObject* WingmanManager::GetWingmanAnchor(WINGMAN_NAME wingmanName) const {
    for (std::size_t i = 0; i < places; ++i)
        if (activeWingmanAtPosition[i] && activeWingmanAtPosition[i]->wingmanName == wingmanName) return wingmanAnchor[i].Get();
    return nullptr;
}

int WingmanManager::GetActiveWingmenCount() const {
    return int(std::ranges::count_if(activeWingmanAtPosition, [](const Ref<Wingman>& wingman) { return bool(wingman); }));
}

bool WingmanManager::AllNpcPositionsOccupied() const { return GetActiveWingmenCount() == int(places); }

int WingmanManager::IntegrateWingmanInFormation(Wingman* newWingman, int atPosition) {
    if (!newWingman) return -1;
    const int chosen = atPosition < 1 ? GameConstants::GetWingmanDefaultPosition(newWingman->wingmanName) : atPosition;
    // An impossible or taken place is refused before anything changes, so on -1 the wingman keeps
    // its anchor and size.
    if (chosen < 0 || chosen >= int(places) || activeWingmanAtPosition[std::size_t(chosen)]) return -1;
    const auto place = std::size_t(chosen);
    activeWingmanAtPosition[place] = newWingman;
    newWingman->anchor = wingmanAnchor[place];

    using namespace GameConstants::Wingmen;
    const float size = place == Behind ? MIDDLE_WINGMAN_SCALE_FACTOR : FLANK_WINGMAN_SCALE_FACTOR;
    // The change is relative to the factor stored so far: going from 1 to 0.8 gives 0.8, and going
    // from 0.8 to 0.8 gives 1, which alters nothing. The colliders take it at once, the rescaling
    // is spread over SCALING_TIME.
    const float change = size / std::exchange(newWingman->scaleFactor, size);
    Start(GradualRescale(newWingman, change, SCALING_TIME, false));
    newWingman->ResizeColliders(change);
    AdjustAnchors();
    return chosen;
}

void WingmanManager::FreePlace(const Wingman* wingman) {
    // The wingman's own anchor pointer stays, so it still knows its former place.
    const int place = GetWingmanID(wingman);
    if (place >= 0) activeWingmanAtPosition[std::size_t(place)] = nullptr;
}

void WingmanManager::DeregisterWingman(Wingman* formerWingman) {
    FreePlace(formerWingman);
    if (formerWingman) {
        // Undoes the factor of the place: 0.8 gives a change of 1.25. Since 1 is stored, a second
        // call changes no size.
        const float change = 1 / std::exchange(formerWingman->scaleFactor, 1.0f);
        Start(GradualRescale(formerWingman, change, GameConstants::Wingmen::SCALING_TIME, false));
        formerWingman->ResizeColliders(change);
    }
    AdjustAnchors();
}

// ---- the lead

void WingmanManager::GiveLeadTo(Wingman* newLeader) {
    if (!newLeader || leader == newLeader) return;
    // Runs before the field is overwritten, because it is given the former leader too.
    GameController::Instance()->ChangeLeader(dynamic_cast<PlayerAircraft*>(newLeader), leader.As<PlayerAircraft>().Get());
    leader = newLeader;
    GameController::Instance()->ReturnWingmenToGameplay();
    AdjustAnchors();
    // These behaviours refer to a leader's shooting handler, so they have to be pointed at the new
    // one.
    for (const Ref<Wingman>& wingman : allNPCWingmen)
        for (auto* behaviour : wingman->shootingHandler->GetAllSpecifiedShootingPattern<WingmanBaseShootingBehaviour>())
            behaviour->ChangeMasterShootingReference(newLeader->shootingHandler.Get());
}

void WingmanManager::ExchangeLeader(Wingman* notThisWingman) {
    Ref game = GameController::Instance();
    const auto campaign = game->currentLevelData ? game->currentLevelData->campaignSide : CampaignFaction::ALLIES;
    const WINGMAN_NAME firstPilot = GameConstants::GetFirstPlayerWingmanName(campaign);
    const auto canLead = [=](const PlayerAircraft* player) { return player != notThisWingman && !player->isGhostified; };
    PlayerAircraft* choice = nullptr;
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) {
        if (player->alreadyDeadOrGone) continue;
        if (player->wingmanName == firstPilot && canLead(player)) return GiveLeadTo(player);
        // The first living player is taken as a stopgap, even if unfit to lead, and the first fit
        // one replaces it. With a cursed A and fit B and C, the choice goes from A to B and stays
        // there. The loop goes on because the campaign's first pilot, if fit, still takes
        // precedence.
        if (!choice || (!canLead(choice) && canLead(player))) choice = player;
    }
    // With no living player, choice is null and the lead stays as it is.
    GiveLeadTo(choice);
}

} // namespace Vask
