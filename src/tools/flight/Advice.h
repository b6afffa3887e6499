#pragma once

#include "core/types/ComponentTypes.h"

#include <optional>
#include <vector>

namespace Vask {

class IHasColliderHandler;
class PlayerAircraft;

/// Tells the TestPilot, which plays levels by itself, what a person would see on the screen: where to fly, what to shoot at and
/// what to avoid. Every few frames the pilot gets new advice. It follows that with its fingers, and goes on dodging. Places are
/// in the world, in units.
///
/// A mission, a boss or anything else gives advice from a file of its own in advisers/, and changes nothing in the game:
///
///     static void AdviseOnRefuelling(Advice& advice) {
///         if (Aircraft* thirsty = Mission_AirRefuel::GetClosestActiveTargetAircraft(advice.here)) advice.GoTo(Vec2(thirsty->object->Position()));
///     }
///     ADVISER(AdviseOnRefuelling)
class Advice {
public:
    /// How much the pilot risks to reach a place.
    enum class Urgency : std::uint8_t {
        Treat,          // worth a small detour, if no other goal is more urgent: a medal
        Duty,           // for a mission; the pilot still steps aside for shots
        Hold,           // the pilot takes hits rather than leave: a bar fills only while it stays
    };
    struct Goal {
        Vec2 place;
        Urgency urgency;
    };
    struct Danger {
        Vec2 place;
        Vec2 speed;             // units a second
        float radius;           // of the danger and the aircraft together
    };

    explicit Advice(const PlayerAircraft& aircraft);

    const PlayerAircraft& aircraft;
    const Vec2 here;
    /// The offset from each other player to this one. One finger steers all players at once. To keep another player clear of a
    /// danger, let this one avoid the danger's place plus that player's offset.
    const std::vector<Vec2> fromOthers;
    bool holdsFire = false;
    bool flySlowly = false;
    Vec2 inversion{1, 1};       // -1 where the steering is reversed

    /// Suggests a place to fly to. The pilot takes the most urgent one, and the nearest among equally urgent ones.
    void GoTo(Vec2 place, Urgency urgency = Urgency::Duty);
    /// Adds a target. While advisers name targets, the pilot lines up below the nearest of these, and aims at no other enemy. A
    /// goal of Duty or Hold keeps the pilot from lining up at all.
    void Shoot(Vec2 place) { targets.push_back(place); }
    /// Adds a danger, such as one that has no collider yet. Only the aircraft's middle stays out of `radius`, so callers add the
    /// aircraft's own radius to that of the danger.
    void Avoid(Vec2 place, float radius, Vec2 speed = Vec2(0)) { dangers.push_back({place, speed, radius}); }
    void AvoidLine(Vec2 from, Vec2 to, float radius);
    /// Makes the unit's colliders neither a danger nor a target.
    void Ignore(const IHasColliderHandler& unit) { ignored.push_back(&unit); }

    /// Returns the advice of all advisers for this aircraft.
    static Advice For(const PlayerAircraft& aircraft);
    static bool AddAdviser(const char* name, void (*advise)(Advice&));

    // ---- for the pilot
    std::optional<Goal> goal;
    std::vector<Vec2> targets;
    std::vector<Danger> dangers;
    std::vector<const IHasColliderHandler*> ignored;
};

#define ADVISER(function) [[maybe_unused]] static const bool isAdviser_##function = ::Vask::Advice::AddAdviser(#function, function);

} // namespace Vask
