#include "audio/Sounds.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "flow/game/GameController.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/Spectacle.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "wingmen/Wingman.h"
#include "world/background/LevelBackgroundManager.h"
#include "world/background/Volcano.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

/// The ground shakes, and the map's volcanoes erupt. Modifiers in the skill's record, in this order: the damage of the whole
/// quake to each ground unit, the damage of a volcano's shot.
class EarthquakeSkill final : public PilotActiveSkill {
public:
    EarthquakeSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) { displayFullscreenEffect = false; }

private:
    static constexpr float quakeDuration = 4, volcanoDuration = 10;     // seconds; volcanoes outlast the quake by 10

    bool PassedTriggerCheck() override { return !isActive && quakes == 0; }
    void ApplyEffect(const Wingmen&) override { Start(Quake()); }

    Routine Quake() {
        RoutineChanges shaking, erupting;
        ++quakes;
        Sounds::Play(SoundFxLabel::PilotSkill_Earthquake, {.source = BattleArea::Instance()->object});
        CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::WEAK, quakeDuration);
        PlayOverBattleArea(shaking, effecSpecial.ObjectAt(0));
        WakeVolcanoes(erupting);

        for (float seconds = 0; seconds < quakeDuration; co_await NextFrame()) {
            const float step = VaskTime::gameplayAndFX.deltaTime;
            if (step > 0) HurtGroundUnits(Value(0) * step / quakeDuration);
            seconds += step;
        }
        shaking.Undo();
        co_await WaitOn(VaskTime::gameplayAndFX, volcanoDuration);
        erupting.Undo();
        --quakes;
    }

    void WakeVolcanoes(Changes& until) const {
        const Ref map = GameController::Instance()->levelBackgroundManager;
        if (!map) return;
        for (const Ref<Volcano>& volcano : map->volcanoObjects) {
            if (!volcano) continue;
            volcano->SetSkilledWingman(skilledWingman.Get());
            volcano->SetEruptionDamage(Value(1), Value(1));
            volcano->SpawnVolcano();
            until.OnUndo(volcano, [](Volcano& same) { same.DespawnVolcano(); });
        }
    }

    static void HurtGroundUnits(float damage) {
        // A copy, because units that die leave the list.
        const auto units = GameController::Instance()->activeBattleParticipants->activeGroundUnits;
        for (const Ref<GroundUnit>& unit : units)
            if (unit) unit->healthHandler->DealDamage(damage, nullptr, false);
    }

    int quakes = 0;         // quakes that are running; more than one only if a level event forces the skill
};
SKILL(EARTHQUAKE, EarthquakeSkill)

} // namespace Vask
