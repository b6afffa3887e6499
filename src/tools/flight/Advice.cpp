#include "tools/flight/Advice.h"

#include "units/aircraft/PlayerAircraft.h"

#include <map>

namespace Vask {

// By their names, so that flights do not depend on how the program was put together.
static std::map<std::string_view, void (*)(Advice&)>& Advisers() {
    static std::map<std::string_view, void (*)(Advice&)> all;
    return all;
}

bool Advice::AddAdviser(const char* name, void (*advise)(Advice&)) { return Advisers().emplace(name, advise).second; }

Advice::Advice(const PlayerAircraft& aircraft) : aircraft(aircraft), here(aircraft.object->Position()) {}

Advice Advice::For(const PlayerAircraft& aircraft) {
    Advice advice(aircraft);
    for (const auto& [name, advise] : Advisers()) advise(advice);
    return advice;
}

void Advice::GoTo(Vec2 place, Urgency urgency) {
    if (goal && (urgency < goal->urgency || (urgency == goal->urgency && glm::distance(here, place) >= glm::distance(here, goal->place)))) return;
    goal = {place, urgency};
}

void Advice::AvoidLine(Vec2 from, Vec2 to, float radius) {
    const int steps = std::max(int(std::ceil(glm::distance(from, to) / radius)), 1);
    for (int step = 0; step <= steps; ++step) Avoid(glm::mix(from, to, float(step) / float(steps)), radius);
}

} // namespace Vask
