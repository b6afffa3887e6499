/*
 * Answers who is on the friendly side, and picks the targets at which enemies aim. The lists of
 * pilots are built anew at each call from the global players, the places of the formation and the
 * dead aircraft, and the narrower questions filter those lists. They hold plain pointers that own
 * nothing, so they are meant for immediate use. Targets, in contrast, are objects that the manager
 * keeps, and SetDecoys redirects them in place.
 */
#include "wingmen/WingmanManager.h"

#include "core/VaskUtil.h"
#include "flow/game/GameController.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/ColliderHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "world/camera/BattleArea.h"

namespace Vask {

// ---- the pilots in the level

std::vector<Player*> WingmanManager::GetActivePlayers() const {
    std::vector<Player*> active;
    Ref global = GlobalController::Instance();
    if (!global) return active;
    for (const auto& player : global->players)
        if (player) active.push_back(player.get());
    return active;
}

std::vector<PlayerAircraft*> WingmanManager::GetActivePlayerAircrafts() const {
    std::vector<PlayerAircraft*> aircraft;
    for (const Player* player : GetActivePlayers())
        if (player->aircraft) aircraft.push_back(player->aircraft.Get());
    return aircraft;
}

std::vector<PlayerAircraft*> WingmanManager::GetLivingPlayers() const {
    std::vector<PlayerAircraft*> living = GetActivePlayerAircrafts();
    std::erase_if(living, [](const PlayerAircraft* player) { return player->GetCurrentHealth() <= 0; });
    return living;
}

std::vector<PlayerAircraft*> WingmanManager::GetDeadPlayers() const {
    Ref game = GameController::Instance();
    if (!game || game->availablePlayerExtraLives >= 1) return {};
    std::vector<PlayerAircraft*> dead = GetActivePlayerAircrafts();
    // Tests the flag alreadyDeadOrGone, while GetLivingPlayers tests the health. A player whose
    // health is gone but whose flag is not yet set is in neither list, so the two need not add up
    // to all players.
    std::erase_if(dead, [](const PlayerAircraft* player) { return !player->alreadyDeadOrGone; });
    return dead;
}

PlayerAircraft* WingmanManager::GetPlayerAircraft(WINGMAN_NAME name) const {
    // The result is also null if a player has chosen this pilot but has no aircraft yet.
    for (const Player* player : GetActivePlayers())
        if (player->wingmanName == name) return player->aircraft.Get();
    return nullptr;
}

std::vector<Wingman*> WingmanManager::GetLevelWingmen() const {
    std::vector<Wingman*> all;
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) all.push_back(player);
    for (const Ref<Wingman>& wingman : allNPCWingmen) VaskUtil::AddUnique(all, wingman.Get());
    return all;
}

std::vector<Wingman*> WingmanManager::GetAllActiveWingmen(bool withPlayer) const {
    std::vector<Wingman*> active;
    // Skips players who fly at a place, and `withPlayer` adds only the leader. A caller who needs
    // all players has to append them, as ChangeAltitude does.
    for (const Ref<Wingman>& wingman : activeWingmanAtPosition)
        if (wingman && !wingman->isPlayer) active.push_back(wingman.Get());
    if (withPlayer && leader) active.push_back(leader.Get());
    return active;
}

std::vector<Wingman*> WingmanManager::GetGoodGuys(bool withDeadGuys, bool withoutGhosts) const {
    std::vector<Wingman*> all;
    const auto add = [&](Wingman* wingman) {
        if (!wingman || wingman->alreadyDeadOrGone || (withoutGhosts && wingman->isGhostified)) return;
        VaskUtil::AddUnique(all, wingman);
    };
    // A player who flies at a place turns up in both loops, hence AddUnique.
    for (const Ref<Wingman>& wingman : activeWingmanAtPosition) add(wingman.Get());
    for (PlayerAircraft* player : GetActivePlayerAircrafts()) add(player);
    // The dead go around `add`, which would reject them.
    if (withDeadGuys)
        for (const Ref<Wingman>& dead : deadWingmanAircrafts)
            if (dead) VaskUtil::AddUnique(all, dead.Get());
    return all;
}

bool WingmanManager::HasRoom(const Aircraft& aircraft, float way) const {
    // For radii of 1 and 2 the centres must be more than 1.33 * 3 = 3.99 apart, and with a `way`
    // of 2 more than 5.99. Only x and y count, cursed pilots are ignored, and every aircraft
    // compared needs at least one collider, whose radius is taken from the first.
    constexpr float berth = 1.33f;              // times the distance at which two aircraft touch
    const auto reach = [](const Aircraft& unit) { return unit.colliderHandler->Colliders.front()->mainColliderRadius; };
    return std::ranges::all_of(GetGoodGuys(false, true), [&](const Wingman* friendly) {
        const float distance = glm::distance(Vec2(friendly->object->Position()), Vec2(aircraft.object->Position()));
        return friendly == &aircraft || distance > berth * (reach(*friendly) + reach(aircraft)) + way;
    });
}

Wingman* WingmanManager::GetWingman(WINGMAN_NAME name, bool includeDead) const {
    // Cursed pilots are included, so SpawnWingman also finds a pilot who is cursed but still
    // flying.
    const std::vector<Wingman*> all = GetGoodGuys(includeDead, false);
    const auto found = std::ranges::find(all, name, &Wingman::wingmanName);
    return found == all.end() ? nullptr : *found;
}

bool WingmanManager::IsControllledByPlayer(WINGMAN_NAME wingmanName) const {
    // A player counts here even without an aircraft. The search below also covers player aircraft
    // that are registered in the battle.
    if (std::ranges::count(GetActivePlayers(), wingmanName, &Player::wingmanName)) return true;
    Ref game = GameController::Instance();
    return game && game->activeBattleParticipants &&
           std::ranges::any_of(game->activeBattleParticipants->activePlayers,
                               [&](const Ref<PlayerAircraft>& player) { return player && player->wingmanName == wingmanName; });
}

bool WingmanManager::AtLeastOnePlayerAliveAndActiveInBattleArea() const {
    Ref battleArea = BattleArea::Instance();
    return battleArea && std::ranges::any_of(GetLivingPlayers(), [&](const PlayerAircraft* player) {
        return player->state == WingmanState::ACTIVE && battleArea->IsInsideBattleArea(player->object->Position());
    });
}

bool WingmanManager::AtLeastOneWingmanAlive() const {
    // Whoever holds a place needs only health here, whereas a player without a place must also be
    // active and inside the battle area.
    const auto lives = [](const Ref<Wingman>& wingman) { return wingman && wingman->GetCurrentHealth() > 0; };
    return AtLeastOnePlayerAliveAndActiveInBattleArea() || std::ranges::any_of(activeWingmanAtPosition, lives);
}

// ---- targets of enemies

static FormationTarget* AnyOf(const std::vector<std::unique_ptr<FormationTarget>>& targets) {
    // Relies on Int leaving out its upper bound, since the size is one past the last index.
    return targets.empty() ? nullptr : targets[std::size_t(engine::Random::Play().Int(0, int(targets.size())))].get();
}

FormationTarget* WingmanManager::GetRandomTarget(const FormationTarget*) const { return AnyOf(goodGuyTargets); }

FormationTarget* WingmanManager::GetRandomPlayerTarget(const FormationTarget* notThisOne) const {
    std::vector<FormationTarget*> choice;
    // A lone player stays a valid choice even if it is `notThisOne`. With two targets, the result
    // is always the other one.
    for (const auto& target : playerTargets)
        if (playerTargets.size() == 1 || target.get() != notThisOne) choice.push_back(target.get());
    return VaskUtil::ChooseRandomly(choice);
}

FormationTarget* WingmanManager::GetRandomNpcWingmanTarget() const {
    return npcTargets.empty() ? GetRandomPlayerTarget(nullptr) : AnyOf(npcTargets);
}

FormationTarget* WingmanManager::GetSpecificWingmanTarget(WINGMAN_NAME name) const {
    for (const auto& target : goodGuyTargets) {
        // Asks for the target behind a decoy, so that a pilot can still be found while SetDecoys
        // is in force.
        const Ref<Wingman> wingman = target->nonDecoytarget().As<Wingman>();
        if (wingman && wingman->wingmanName == name) return target.get();
    }
    return nullptr;
}

void WingmanManager::AddFormationTargetToBeUpdated(FormationTarget* newTarget) {
    if (newTarget) formationTargetsToUpdate.push_back(newTarget);
}

void WingmanManager::SetDecoys(const FormationTarget::Candidates& newDecoys) {
    for (const Targets* targets : {&playerTargets, &npcTargets, &goodGuyTargets})
        for (const auto& target : *targets) target->SetDecoysRandomly(newDecoys);
    // These two may not exist yet. Targets from AddFormationTargetToBeUpdated are not redirected
    // here, as their owners keep them.
    for (const auto* target : {&randomTarget, &formationLeader})
        if (*target) (*target)->SetDecoysRandomly(newDecoys);
}

} // namespace Vask
