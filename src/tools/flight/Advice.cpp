/*
 * Gathers advice for one aircraft from functions that were registered by name. For notes the
 * aircraft's place and its ways from the other living players, then passes the same Advice to each
 * adviser in turn, so that later ones build on what earlier ones left.
 */
#include "tools/flight/Advice.h"

#include "flow/game/GameController.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/pools/ActiveBattleParticipants.h"

#include <map>

namespace Vask {

// Sorted by name, so that flights do not depend on the order in which the program was linked.
static std::map<std::string_view, void (*)(Advice&)>& Advisers() {
    // Created on first use, so registrations work before main, in whatever order they run.
    static std::map<std::string_view, void (*)(Advice&)> all;
    return all;
}

// A name already taken keeps its first adviser, and the result is false. The map does not copy the
// name's text, so it must outlive the map.
bool Advice::AddAdviser(const char* name, void (*advise)(Advice&)) { return Advisers().emplace(name, advise).second; }

static std::vector<Vec2> WaysFromOthers(const PlayerAircraft& aircraft) {
    std::vector<Vec2> ways;
    for (const Ref<PlayerAircraft>& player : GameController::Instance()->activeBattleParticipants->activePlayers)
        if (player && player != &aircraft && !player->alreadyDeadOrGone) ways.push_back(Vec2(aircraft.object->Position() - player->object->Position()));
    return ways;
}

Advice::Advice(const PlayerAircraft& aircraft) : aircraft(aircraft), here(aircraft.object->Position()), fromOthers(WaysFromOthers(aircraft)) {}

Advice Advice::For(const PlayerAircraft& aircraft) {
    Advice advice(aircraft);
    for (const auto& [name, advise] : Advisers()) advise(advice);
    return advice;
}

void Advice::GoTo(Vec2 place, Urgency urgency) {
    // Greater urgency wins, then the shorter way; on a tie the earlier goal stays.
    if (goal && (urgency < goal->urgency || (urgency == goal->urgency && glm::distance(here, place) >= glm::distance(here, goal->place)))) return;
    goal = {place, urgency};
}

void Advice::AvoidLine(Vec2 from, Vec2 to, float radius) {
    // The radius must be above 0. A length of 10 with radius 4 gives 3 steps and 4 circles; the
    // minimum of 1 avoids dividing by zero when both ends coincide.
    const int steps = std::max(int(std::ceil(glm::distance(from, to) / radius)), 1);
    for (int step = 0; step <= steps; ++step) Avoid(glm::mix(from, to, float(step) / float(steps)), radius);
}

} // namespace Vask
