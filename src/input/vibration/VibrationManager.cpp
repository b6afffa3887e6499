/*
 * Keeps one graph of vibration nodes and feeds the pads from it. Each type in the graph has a
 * mixer and a weight behind it; the weights run into `sum`, then through `master` into `target`,
 * where GetValue reads. PlayVibration enters a node twice, in its type's mixer and in `playing`,
 * which also lists the sources below the node. Pausing and stopping act on those sources, and
 * CleanupGraph takes ended nodes out of both places.
 */
#include "input/vibration/VibrationManager.h"

#include "database/Database.h"
#include "database/GlobalData.h"
#include "engine/base/Static.h"
#include "flow/game/GlobalController.h"
#include "input/Player.h"
#include "level/timeline/EventDataPreloader.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/contacts/Collider.h"
#include "units/contacts/ColliderHandler.h"

#include <map>

namespace Vask {

namespace {

// Returns the factor for the strength. It is 0 for most of the players' guns, because they fire all the time and would drown
// everything else.
float WeightOf(VibrationType type) {
    using enum VibrationType;
    // A weight of 0 only silences a type. Its vibrations still enter the graph and run, so
    // WeaponUpgradeMix can make them felt by raising the weight.
    switch (type) {
        case Weapon_BasicShot: case Weapon_GatlingGun: case Weapon_FlameThrower: case Weapon_Laser: case Weapon_ElectroGun: return 0;
        case Powerup: case Boss_Locomotive: return 1;
        default: return 0.5f;
    }
}

// An entry of the graph's `playing` list. `type` leads back to the mixer that holds `node`, which
// CleanupGraph needs to remove it.
struct PlayingVibration {
    VibrationType type;
    VibrationNode node;
    std::vector<std::shared_ptr<VibrationSourceNode>> sources = {};

    // Walks from the played node towards its origins: a source ends the walk, a mixer branches
    // into its inputs, and other nodes lead on to their Parent. A null node adds nothing.
    void CollectSourceNodes(const VibrationNode& from) {
        if (auto source = std::dynamic_pointer_cast<VibrationSourceNode>(from)) sources.push_back(std::move(source));
        else if (const auto* mixer = dynamic_cast<const AdditiveMixer*>(from.get()))
            for (const VibrationNode& input : mixer->Nodes) CollectSourceNodes(input);
        else if (from) CollectSourceNodes(from->Parent);
    }
    // One unfinished source keeps the whole vibration. Without sources this is true at once, so
    // such an entry goes at the next cleanup.
    bool IsDone() const { return std::ranges::all_of(sources, &VibrationSourceNode::IsDone); }
};

struct VibrationGraph {
    struct Channel {
        std::shared_ptr<AdditiveMixer> mixer;
        std::shared_ptr<AmplitudeModifier> weight;
    };

    std::map<VibrationType, Channel> channels;
    std::shared_ptr<AdditiveMixer> sum = std::make_shared<AdditiveMixer>();
    // Members are initialized in the order of their declaration, so `sum` has to stay above
    // `master`, and `master` above `target`.
    std::shared_ptr<AmplitudeModifier> master = std::make_shared<AmplitudeModifier>(sum);
    VibrationTargetNode target{master};
    std::vector<PlayingVibration> playing;
    bool isEnabled = true;

    VibrationGraph() {
        // Covers the types from Weapon_BasicShot to Boss_Locomotive by number. A type outside this
        // range gets no channel, and PlayVibration ignores it.
        for (int number = int(VibrationType::Weapon_BasicShot); number <= int(VibrationType::Boss_Locomotive); ++number) {
            Channel& channel = channels[VibrationType(number)];
            channel.mixer = std::make_shared<AdditiveMixer>();
            channel.weight = std::make_shared<AmplitudeModifier>(channel.mixer, WeightOf(VibrationType(number)));
            sum->Nodes.push_back(channel.weight);
        }
    }
};

engine::Static<std::optional<VibrationGraph>> builtGraph;

// Builds the graph on first use, and returns the same one as long as `builtGraph` holds it.
VibrationGraph& Graph() { return *builtGraph ? **builtGraph : (*builtGraph).emplace(); }

Vec3 DirectionBetween(const Collider& from, const Collider& to) {
    const Vec3 way = from.anchor && to.anchor ? to.anchor->Position() - from.anchor->Position() : Vec3(0);
    // Normalizing a zero vector would divide by zero, so colliders at the same place, or without
    // an anchor, give no direction.
    return glm::length(way) < 0.00001f ? Vec3(0) : glm::normalize(way);
}

/// Lets the player whose aircraft was hit feel an impact, more strongly on the side of the pad to which `direction` points.
/// `width` is the impact's width as a fraction of the aircraft's. It makes no difference where `position` is.
void PlayImpact(const Collider& hit, Vec3 position, Vec3 direction, float width) {
    const ColliderHandler* colliders = hit.colliderHandler.Get();
    const auto* aircraft = colliders ? dynamic_cast<const PlayerAircraft*>(colliders->colliderObject.Get()) : nullptr;
    // Hits on anything but a player's aircraft are not felt. The check for an empty list also
    // protects the call of front() below.
    if (!aircraft || colliders->Colliders.empty()) return;
    const float radius = colliders->Colliders.front()->mainColliderRadius;
    auto source = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().misc.collisionEnemy, PadSlots::Of(aircraft->player.Get()));
    // The impact goes out as Weapon_Enemy for collisions and shots alike, so both get that type's
    // weight. With radius 2, width 0.25 and a direction of (1, 0, 0), the second point lies 2 to
    // the right of `position`, and the last argument is 0.5.
    VibrationManager::PlayVibration(VibrationType::Weapon_Enemy, std::make_shared<RelativeTransformNode>(
        std::move(source), position, position + direction * radius, radius, radius * width));
}

// Takes the pointer by value, because the coroutine keeps its parameters between frames, while a
// reference could dangle after the first wait.
Routine WeaponUpgradeMix(std::shared_ptr<AmplitudeModifier> weight) {
    for (float left = 3; left > 0.01f; left -= engine::Time::deltaTime) {
        // `left` counts down from 3, and the cap holds the weight at 1 until it falls below 1. At
        // 0.4 seconds left, the weight is 0.4.
        weight->SetModifier(std::min(left, 1.0f));
        co_await NextFrame();
    }
    // The loop can end with a small weight still set, so the exact 0 is written here.
    weight->SetModifier(0);
}

} // namespace

const GlobalVibrationData& VibrationManager::Curves() {
    // Static, because the caller gets a reference that must outlive this call.
    static const GlobalVibrationData none;
    // The record that the preloader holds comes first; the database is searched only without it.
    if (Ref level = EventDataPreloader::Instance(); level && level->globalData) return level->globalData->vibrationData;
    for (const GlobalData* record : Database::FindItems<GlobalData>())
        if (record) return record->vibrationData;
    return none;
}

// ---- starting

void VibrationManager::PlayVibration(VibrationType type, const VibrationCurve& curve, PadSlots players) {
    PlayVibration(type, curve, curve, players);
}

void VibrationManager::PlayVibration(VibrationType type, const VibrationCurve& left, const VibrationCurve& right, PadSlots players) {
    PlayVibration(type, std::make_shared<VibrationSourceNode>(left, right, players));
}

void VibrationManager::PlayVibration(VibrationType type, VibrationNode node, bool force) {
    VibrationGraph& graph = Graph();
    const auto channel = graph.channels.find(type);
    if (!node || !(graph.isEnabled || force) || channel == graph.channels.end()) return;
    // Rewinds only a node that is itself a source. Sources behind a mixer or another step keep
    // their time.
    if (auto* source = dynamic_cast<VibrationSourceNode*>(node.get())) source->Reset();
    graph.playing.push_back({type, node});
    graph.playing.back().CollectSourceNodes(node);
    // Moved last, because the lines above still read `node`. Both lists now share the same
    // pointer, by which CleanupGraph finds it. A node that is played twice stands in them twice,
    // and each entry removes one.
    channel->second.mixer->Nodes.push_back(std::move(node));
}

void VibrationManager::PlayCollisionVibration(const Collider& player, const Collider& other) {
    PlayImpact(player, Vec3(player.currentMainCollider, 0), DirectionBetween(player, other), 0.25f);
}

void VibrationManager::PlayProjectileVibration(Vec3 projectilePosition, const Collider& projectile, const Collider& player) {
    // The order of the colliders is the reverse of that for collisions: a shot to the left of the
    // aircraft gives a direction to the right.
    PlayImpact(player, projectilePosition, DirectionBetween(projectile, player), 0.125f);
}

void VibrationManager::PlayWeaponUpgradeMix(VibrationType type) {
    const auto channel = Graph().channels.find(type);
    Ref global = GlobalController::Instance();
    // The routine runs on the GlobalController. Without one, or for a type without a channel, the
    // weight stays as it is.
    if (global && channel != Graph().channels.end()) global->Start(WeaponUpgradeMix(channel->second.weight));
}

// ---- all vibrations

void VibrationManager::TogglePaused(bool paused) {
    for (const PlayingVibration& vibration : Graph().playing)
        for (const auto& source : vibration.sources) source->TogglePaused(paused);
}

// Stopped sources fall silent, but stay in the graph until their timers pass the end of the
// curves. Only then does CleanupGraph remove them.
void VibrationManager::StopAllVibration() {
    for (const PlayingVibration& vibration : Graph().playing)
        for (const auto& source : vibration.sources) source->Stop();
}

void VibrationManager::EnableVibration() { Graph().isEnabled = true; }

// EnableVibration does not bring back what is stopped here, because only a Reset makes a source
// play again.
void VibrationManager::DisableVibration() {
    Graph().isEnabled = false;
    StopAllVibration();
}

void VibrationManager::SetVibrationStrength(float value) { Graph().master->SetModifier(value); }
float VibrationManager::VibrationStrength() { return Graph().master->LeftLowModifier; }

// ---- every frame

void VibrationManager::Update() { Graph().target.Update(); }
VibrationKey VibrationManager::GetValue(int playerIndex) { return Graph().target.GetVibrationKey(playerIndex); }

void VibrationManager::CleanupGraph() {
    VibrationGraph& graph = Graph();
    std::erase_if(graph.playing, [&](const PlayingVibration& vibration) {
        if (!vibration.IsDone()) return false;
        std::vector<VibrationNode>& inputs = graph.channels.at(vibration.type).mixer->Nodes;
        // The search has to succeed, since erasing end() is undefined. It does as long as mixers
        // and `playing` change together, as in PlayVibration.
        inputs.erase(std::ranges::find(inputs, vibration.node));
        return true;
    });
}

} // namespace Vask
