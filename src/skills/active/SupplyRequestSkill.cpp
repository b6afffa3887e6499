/*
 * Flies a single reusable freighter up through the battle area and lets it drop crates on the way.
 * Setup makes the plane and notes its sprites' alphas, and ApplyEffect starts the flight as a
 * routine. FlyThrough then moves the plane frame by frame, calls SpawnDrop for each crate, and
 * finally fades the plane out and deactivates it for the next use.
 */
#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/base/Random.h"
#include "engine/draw/SpriteRenderer.h"
#include "missions/drops/Drop.h"
#include "missions/drops/DropPool.h"
#include "missions/drops/PoolDict.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "skills/tools/ParkedRing.h"
#include "units/pools/AircraftPool.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"

namespace Vask {

/// A freighter crosses the screen above everything else, and drops crates on parachutes. Modifier in the skill's record: the
/// number of crates.
class SupplyRequestSkill final : public PilotActiveSkill {
public:
    SupplyRequestSkill() : PilotActiveSkill(ActiveSkillType::DEFENSIVE, SkillPriority::MIDDLE) { displayIcons = false; }

private:
    static constexpr std::string_view SUPPLY_AIRCRAFT_ID = "f559ea1a-0b46-457c-911d-64524b4e14f9";
    static constexpr float SUPPLY_AIRCRAFT_SPEED = 10, DROP_DELAY = 0.15f, ABOVE_EVERYTHING_SCALE_FACTOR = 1.8f;

    // Makes the freighter. It takes no part in the fight, so it is never set up as a unit.
    void Setup() override {
        PilotActiveSkill::Setup();
        // A repeated Setup keeps the freighter it has, and so does not list its sprites twice.
        if (supplyAircraft) return;
        Ref pool = AircraftPool::Instance();
        for (Aircraft* made : pool->GenerateAircraftForPrivateUse(SUPPLY_AIRCRAFT_ID, 1, SkillObjectParent())) {
            supplyAircraft = made;
            radius = pool->TranslateAircraftID(SUPPLY_AIRCRAFT_ID)->radius;
            LayerManager::SetupBaseRenderers(*made, made->object);
            LayerManager::SetSortingLayer(made, SortingLayers::BATTLEAREA_TOP, RelativeSorting::MIDDLE, false);
            for (auto* sprite : made->object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive)) alphas.emplace_back(sprite, sprite->color.a);
        }
    }

    Wingmen GetTargetForSkill() override { return {skilledWingman}; }

    void ApplyEffect(const Wingmen&) override {
        if (!supplyAircraft) return;
        // There is only one plane, and two routines would both move it. A new use therefore ends a
        // flight still under way, along with its undropped crates, and starts again from below.
        PilotSystem::Instance()->Stop(flight);
        flight = Start(FlyThrough(AltitudeScale()));
    }

    Routine FlyThrough(float scale) {
        SceneObject& plane = *supplyAircraft->object;
        const BattleArea& area = *BattleArea::Instance();
        const auto climb = [&plane](float speed) { plane.SetPosition(plane.Position() + Vec3(0, speed * DeltaTime(), 0)); };
        // Speed and size shrink or grow together: a scale of 0.5 gives a speed of 5 and a size of
        // 0.9.
        const float speed = SUPPLY_AIRCRAFT_SPEED * scale, size = ABOVE_EVERYTHING_SCALE_FACTOR * scale;
        plane.SetLocalScale(size);
        // Starts wholly below the lower edge. With a half height of 10, a radius of 2 and a size
        // of 1.8, the plane begins 10 + 3.6 + 1 = 14.6 under the middle.
        plane.SetPosition(area.object->Position() - Vec3(0, area.battleAreaBounds.extents.y + radius * size + 1, 0));
        plane.SetActive(true);
        // The previous flight may have left the sprites faded.
        SetAlpha(1);
        Sounds::Play(SoundFxLabel::PilotSystemSupplyRequest, {.source = &plane, .alwaysHearable = true});

        float dropTimer = 0;
        // The wait stands in the loop header so that `continue` passes through it too. Each pass
        // thus takes one frame and drops at most one crate. A count that rounds to 0 or less skips
        // the loop, and the plane just flies by.
        for (int left = engine::RoundHalfEven(Value(0)); left > 0; co_await NextFrame()) {
            climb(speed);
            // With a half height of 9, crates fall only once y is above about 6. Until then the
            // timer is not even asked, because `||` stops at the first condition.
            if (plane.Position().y <= 0.666f * area.battleAreaBounds.extents.y || !IsDue(dropTimer, DROP_DELAY)) continue;
            SpawnDrop(plane.Position());
            --left;
        }
        // Climbs on until the plane has passed the top of the battle area, and only then begins to
        // fade.
        for (; area.RelativeHeightinBattleArea(plane.Position().y) <= 1; co_await NextFrame()) climb(speed);
        for (Tween fade(VaskTime::gameUITimeInfo, 1); fade; co_await fade.Next()) {
            climb(SUPPLY_AIRCRAFT_SPEED);
            SetAlpha(1 - fade.Part());
        }
        plane.SetActive(false);
    }

    void SetAlpha(float factor) const {
        // Works from the stored alpha, not the current one, so repeated calls don't compound. A
        // sprite with an alpha of 0.5 gets 0.25 at a factor of 0.5.
        for (const auto& [sprite, alpha] : alphas) sprite->color.a = alpha * factor;
    }

    void SpawnDrop(Vec3 from) const {
        const DropPool::DropPoolItem* item = DropPool::Instance()->Get(PoolDict::Instance()->DropsDict.LOOT_PARACHUTE);
        // A crate that the pool can't supply is skipped, yet the caller still counts it as
        // dropped.
        if (!item) return;
        Drop& drop = *item->drop;
        LayerManager::SortRelative(&drop, skilledWingman.Get(), RelativeHeight::OVER, RelativeHeight::SAME, false);
        drop.object->SetPosition(from - Vec3(0, 1, 0));

        engine::Random& random = engine::Random::Play();
        // Between 0 and 180 degrees the sine is not negative, so the crate is thrown sideways or
        // upwards, never back down.
        const float angle = glm::radians(random.Float(0, 180));
        const engine::Bounds& bounds = BattleArea::Instance()->battleAreaBounds;
        const Vec2 low(bounds.center - bounds.extents), high(bounds.center + bounds.extents);
        const Vec2 inside = glm::clamp(Vec2(from) + Vec2(std::cos(angle), std::sin(angle)) * random.Float(0.5f, 1), low, high);
        // Keeps the landing point a little inside the edges: bounds from -10 to 10 become -9.5 to
        // 9.5. Scaling the corners moves them inwards only while the lower one is negative and the
        // upper one positive.
        drop.Emit(Vec3(glm::clamp(inside, 0.95f * low, 0.95f * high), 0), 0.3f, 1, {0.1f, 0.1f, 1}, 3.15f, 0, false);
        Sounds::Play(SoundFxLabel::ParachuteDrop, {.source = drop.object});
    }

    Ref<Aircraft> supplyAircraft;
    float radius = 0;
    std::vector<std::pair<Ref<engine::SpriteRenderer>, float>> alphas;      // the freighter's sprites with their original alpha
    RoutineHandle flight;
};
SKILL(SUPPLY_REQUEST, SupplyRequestSkill)

} // namespace Vask
