/*
 * Sends bombers up the screen in waves, each dropping one bomb over a marked spot. ApplyEffect
 * works out the spots, lines the bombers up below the screen and starts the routine Fly, which
 * advances them each frame until all have left. Advance releases a bomber's bomb, which from then
 * on moves, shrinks and bursts on its own. Bombers and bombs are made once and used again, so each
 * use must reset their position, scale and flags.
 */
#include "audio/HeldSound.h"
#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalData.h"
#include "engine/base/Random.h"
#include "engine/object/Fields.h"
#include "flow/game/GameController.h"
#include "input/vibration/VibrationManager.h"
#include "level/timeline/EventDataPreloader.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/pilot/PilotSystem.h"
#include "skills/tools/ParkedRing.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"

namespace Vask {

static HeldSound PlayAlong(SoundFxLabel label, SceneObject* source) { return Sounds::Play(label, {.source = source, .alwaysHearable = true}); }

/// A bomb that falls and bursts on the first enemy that it touches. If it touches nobody, it goes off far below and hurts nobody.
class ArmyBomb final : public SimpleCollidingObject {
public:
    void Setup(const SimpleObjectSetup& setup) override {
        SimpleCollidingObject::Setup(setup);
        // Drawn once per bomb, so a bomb keeps its falling time for all later uses, while the
        // bombs of one wave go off at slightly different moments.
        timeTillDetonation = engine::Random::Play().Float(1, 1.5f);
    }

    void Release(const SceneObject& bomber, ALTITUDE* newAltitude, const IHaveRenderer* relativeTo) {
        // A bomb that is still out from an earlier use goes back first, which ends its sound and
        // restores its size.
        if (!IsDead()) ReturnToSpawner();
        object->SetPosition(bomber.Position());
        Spawn(newAltitude, relativeTo);
        // This overwrites the scale that Fall works on, so it fits only while currentScaleFactor
        // is 1, the value that Fall(0) in ReturnToSpawner leaves.
        object->SetLocalScale(bomber.LocalScale());
        detonationTimer = 0;
        Fall(0);
        sfx = PlayAlong(SoundFxLabel::PilotSystemMeteor, object);
    }

    void Movement() override {
        constexpr float speed = 1;
        object->SetPosition(object->Position() - Vec3(0, speed * timeRef->deltaTime, 0));
        detonationTimer += timeRef->deltaTime;
        // The last frame can overshoot, so the part is capped: 1.25 of 1.2 seconds still counts as
        // 1.
        Fall(std::min(detonationTimer / timeTillDetonation, 1.0f));
        if (detonationTimer >= timeTillDetonation) OnDeath(0);
    }

    void DeathEffect() override {
        // Outside gameplay a bomb goes without blast, sound or vibration.
        if (GameController::Instance()->currentGameState() != GameState::GAMEPLAY) return;
        // If the pool gives no effect, sound and vibration still follow. The blast is twice the
        // bomb's present size: a bomb shrunk to 0.4 gives one of 0.8.
        if (const auto blast = EffectsPool::Instance()->Get(FXPoolDict::Explosion_ArmyCall, this, RelativeHeight::OVER, object->Parent(), true,
                                                            RelativeHeight::SAME)) {
            blast->effectObject->SetPosition(object->Position());
            blast->effectObject->SetLocalScale(object->LocalScale() * 2.0f);
        }
        Sounds::PlayAt(SoundFxLabel::PilotSystemMeteorExplosion, object->Position());
        VibrationManager::PlayVibration(VibrationType::Skill_Meteor, VibrationManager::Curves().specialSkillData.skillMeteorDeath,
                                        VibrationManager::ALL_PLAYERS);
    }

    void ReturnToSpawner() override {
        sfx.End(object);
        // Undoes shrinking and tilt before the bomb is parked, so the next use starts from full
        // size.
        Fall(0);
        SimpleCollidingObject::ReturnToSpawner();
    }

private:
    /// Shrinks and tilts the bomb. `part` is how far it has fallen, 0 to 1.
    void Fall(float part) {
        constexpr float FINAL_SCALE_FATOR = 0.4f;
        // Scale and colliders are multiplied, so they need the change since the last call, not the
        // size itself. From part 0 to 0.5, size goes from 1 to 0.7 and change is 0.7; at part 1,
        // size is 0.4 and change is 0.4 / 0.7, which brings the total to 0.4. The tilt is set
        // outright, 22.5 degrees at part 0.5.
        const float size = engine::Lerp(1, FINAL_SCALE_FATOR, part), change = size / std::exchange(currentScaleFactor, size);
        object->SetLocalScale(object->LocalScale() * change);
        colliderHandler->ResizeAllColliders(change, false);
        if (graphicalRepresentation) graphicalRepresentation->SetLocalAngles({45 * part, 0, 0});
    }

    float timeTillDetonation = 1;
    float detonationTimer = 0;
    float currentScaleFactor = 1;
    HeldSound sfx;
};
FIELDS(ArmyBomb, SimpleCollidingObject)

/// Bombers cross the screen in waves, and drop one bomb each. The bombs of a wave fall in a pattern, called its formation.
/// Modifiers in the skill's record, in this order: the number of bombers, the damage of a bomb.
class ArmyCallSkill final : public PilotActiveSkill {
public:
    ArmyCallSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::MIDDLE) { staysActive = true; }

private:
    static constexpr float FLIGHT_SPEED = 10;
    static constexpr int FORMATION_SIZE = 7;        // columns and rows of the grid on which a formation marks where bombs fall
    static constexpr int FORMATIONS = 3;

    struct ArmyMember {
        Ref<SceneObject> aircraft;
        RendererTable renderers;
        Ref<ArmyBomb> bomb;
        float bombDropSpotY = 0;
        bool bombDropped = false;
    };
    struct Spot {
        Vec2 place;     // where the bomber drops its bomb, in the world
        int wave;       // from 0; each wave flies one height of the battle area behind the wave before
    };

    void PostInitialization() override {
        // A fraction is cut off, so 7.9 gives seven bombers.
        for (int i = 0; i < engine::Truncate(Value(0)); ++i) {
            SceneObject* aircraft = MakeParked(SkillTemplate(0));
            SceneObject* bomb = MakeParked(SkillTemplate(1));
            // Without both objects the list stays as long as it is. ApplyEffect copes with an
            // empty one.
            if (!aircraft || !bomb) return;
            int top = 0, bottom = 0;
            armyMembers.push_back({aircraft, LayerManager::SetupBaseRenderers(aircraft, top, bottom), bomb->GetOrAdd<ArmyBomb>()});
            aircraft->SetActive(false);
            armyMembers.back().bomb->Setup({.spawner = SkillObjectParent(), .altitude = skilledWingman->altitude, .faction = skilledWingman->faction,
                                            .baseHealth = 66666, .collisionDamage = Value(1), .colliderRadius = 3,
                                            .damageReference = skilledWingman, .explosionRadius = 6, .isActiveAbility = true});
        }
    }

    /// Returns where the bombs of all three formations fall. The formations follow each other in random order.
    static std::vector<Spot> CalculateScreenPositions() {
        const BattleArea& area = *BattleArea::Instance();
        // Extents are half the area's size, so a cell is a seventh of the full size. With extents
        // (7, 14) around the origin, a cell is (2, 4), and the centre of the upper left cell is
        // (-6, 12).
        const Vec2 extents(area.battleAreaBounds.extents), cell = extents * (2.0f / FORMATION_SIZE);
        const Vec2 upperLeft = Vec2(area.object->Position()) + (extents - cell / 2.0f) * Vec2(-1, 1);
        std::array<int, FORMATIONS> order{1, 2, 3};
        VaskUtil::Shuffle(order);
        std::vector<Spot> spots;
        for (int wave = 0; wave < FORMATIONS; ++wave) {
            const std::string name = engine::ToText("ArmyCallFormation", order[std::size_t(wave)]);
            const GlobalData::FormationData* formation = EventDataPreloader::Instance()->globalData->GetFormationDataByName(name);
            // Spots are stored row by row from the top. In the example above, index 9 is column 2,
            // row 1, at (-2, 8). A formation that is not found adds no spots but still uses up its
            // wave number, which leaves a gap in the attack.
            for (int i = 0; formation && i < int(formation->formationSpots.size()); ++i)
                if (formation->formationSpots[std::size_t(i)]) spots.push_back({upperLeft + cell * Vec2(i % FORMATION_SIZE, -(i / FORMATION_SIZE)), wave});
        }
        return spots;
    }

    void ApplyEffect(const Wingmen&) override {
        const std::vector<Spot> spots = CalculateScreenPositions();
        // Middle needs at least one bomber, and the modulo below needs at least one spot.
        if (spots.empty() || armyMembers.empty() || !skilledWingman->altitude) return;
        const float height = 2 * BattleArea::Instance()->battleAreaBounds.extents.y;
        for (std::size_t i = 0; i < armyMembers.size(); ++i) {
            ArmyMember& member = armyMembers[i];
            // Spots are in wave order. Fewer bombers than spots leave the last spots unused;
            // further bombers start again at the first spot, three waves later. With 20 spots,
            // bomber 25 takes spot 5, and if that is in wave 0, it flies in wave 3.
            const Spot& spot = spots[i % spots.size()];
            const int wave = spot.wave + FORMATIONS * int(i / spots.size());
            // The distance to the spot is the same for a whole wave, so its bombs drop together.
            // With a height of 20 and a spot at y = 4, wave 0 starts at -21 and needs 2.5 seconds
            // at speed 10, and wave 1 starts at -41 and needs 4.5.
            member.aircraft->SetPosition({spot.place.x, spot.place.y - height * float(wave + 1) - 5, 0});
            member.aircraft->SetLocalScale(engine::Random::Play().Float(0.75f, 1) * AltitudeScale());
            member.aircraft->SetActive(true);
            LayerManager::SortRelative(member.renderers, skilledWingman.Get(), RelativeHeight::OVER, RelativeHeight::SAME);
            member.bombDropSpotY = spot.place.y;
            member.bombDropped = false;
        }
        if (!sfx) sfx = PlayAlong(SoundFxLabel::PilotSkillArmyCall, Middle());
        // A flight still under way would move the same bombers a second time each frame, and hide
        // them at its end.
        PilotSystem::Instance()->Stop(flight);
        flight = Start(Fly());
    }

    Routine Fly() {
        for (bool hasArrived = false; !hasArrived;) {
            co_await NextFrame();
            // While time is paused, the bombers wait where they are.
            if (VaskTime::isPaused) continue;
            // A paused game keeps the flight alive; any other state except gameplay ends it early,
            // and the bombers vanish below.
            if (const GameState state = GameController::Instance()->currentGameState(); state != GameState::GAMEPLAY && state != GameState::PAUSED) break;
            hasArrived = true;
            // Unlike &&, &= still calls Advance when hasArrived is already false, so every bomber
            // moves in every frame.
            for (ArmyMember& member : armyMembers) hasArrived &= Advance(member);
        }
        sfx.End(Middle());
        for (const ArmyMember& member : armyMembers) member.aircraft->SetActive(false);
    }

    /// Moves a bomber for one frame, and drops its bomb at the bomber's spot. Returns whether the bomber has left the screen.
    bool Advance(ArmyMember& member) const {
        const float goal = BattleArea::Instance()->object->Position().y + BattleArea::BATTLE_AREA_SIZE->y;
        Vec3 position = member.aircraft->Position();
        // Capped at the goal, so a bomber that arrives early waits there until the last wave is
        // through.
        position.y = std::min(goal, position.y + FLIGHT_SPEED * VaskTime::gameplayAndFX.deltaTime);
        member.aircraft->SetPosition(position);
        // The flag is touched only once the bomber is past its spot, and exchange then lets the
        // release through a single time.
        if (position.y > member.bombDropSpotY && !std::exchange(member.bombDropped, true))
            member.bomb->Release(*member.aircraft, AltitudeOf(*skilledWingman), skilledWingman->altitude ? skilledWingman.Get() : nullptr);
        return position.y >= goal;
    }

    void CleanUp() override {
        PilotActiveSkill::CleanUp();
        // The battle area serves as the source here, because Middle would fail if no bombers were
        // made.
        sfx.End(BattleArea::Instance()->object);
    }

    // With seven bombers this is index 3. The list must not be empty.
    SceneObject* Middle() const { return armyMembers[armyMembers.size() / 2].aircraft.Get(); }

    std::vector<ArmyMember> armyMembers;
    RoutineHandle flight;
    HeldSound sfx;
};
SKILL(ARMY_CALL, ArmyCallSkill)

} // namespace Vask
