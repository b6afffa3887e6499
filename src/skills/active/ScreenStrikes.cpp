#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/constants/PilotSkills.h"
#include "core/time/Waits.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/buttons/SpecialAbilityButton.h"
#include "skills/debuffs/DebuffHandler.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/ground/GroundUnit.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "weapons/shots/Projectile.h"
#include "wingmen/Wingman.h"
#include "world/camera/BattleArea.h"
#include "world/camera/CameraSystem.h"
#include "world/screen/ScreenFxCanvas.h"
#include "world/weather/WeatherManager.h"

namespace Vask {

/// Takes over the screen for a few seconds, and hits every enemy on it. Once begun it runs to its end.
class ScreenStrike : public PilotActiveSkill {
protected:
    using Targets = ActiveBattleParticipants::Targets;
    static constexpr Color darkness{0, 0, 0, 0.85f};

    ScreenStrike(ActiveSkillType type, SkillPriority priority) : PilotActiveSkill(type, priority) {
        displayFullscreenEffect = false;
        dmgInfo.m_IsActiveAbility = true;
    }

    void PostInitialization() override { screenEffect = ScreenCanvas().SetFxObject(effecSpecial.ObjectAt(0), false, false, true); }
    bool PassedTriggerCheck() override { return !isActive && strikes == 0; }

    /// Shows the strike's effect, stops the timeline, and keeps enemies from firing. The caller undoes `until` to end all three.
    void TakeScreen(Changes& until) const {
        until.HoldTimeline();
        until.Hold(Side::REST, Freedom::FIRE);
        if (!screenEffect) return;
        ScreenCanvas().StartScreenEffect(screenEffect.Get(), ScreenFxCanvas::UNTIL_ENDED);
        until.OnUndo(Ref(&ScreenCanvas()), [effect = screenEffect](ScreenFxCanvas& canvas) { canvas.EndScreenEffect(effect.Get()); });
    }

    /// Hides the weather and keeps friends from firing, until the caller undoes `until`.
    static void ClearSky(Changes& until, bool withSound) {
        until.Hold(Side::SQUAD, Freedom::FIRE);
        const Ref weather = GameController::Instance()->weatherManager;
        if (weather) weather->ToggleWeather(false, 1, withSound);
        until.OnUndo(weather, [withSound](WeatherManager& same) { same.ToggleWeather(true, 1, withSound); });
    }

    /// Slows the battle down for `seconds`. Only the particles of the strike and of the skill button keep their pace, until the
    /// caller undoes `until`.
    void SlowMotion(Changes& until, float easeIn, float seconds) const {
        constexpr float slowness = GameConstants::PilotSkills::SLOW_DOWN_MOD_FOR_FX;
        VaskTime::gameplayAndFX.ChangeTimeScale(slowness, easeIn, seconds);
        VaskTime::player.ChangeTimeScale(slowness, easeIn, seconds);
        for (const SceneObject* top : {screenEffect.Get(), skillButton ? skillButton->object : nullptr}) {
            if (!top) continue;
            for (const Ref system : top->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) {
                system->simulationSpeed = 1 / slowness;
                until.OnUndo(system, [](engine::ParticleSystem& same) { same.simulationSpeed = 1; });
            }
        }
    }

    /// Returns the enemies on the screen. The strike spares all others, because their drops would be lost.
    static Targets Enemies() {
        Targets enemies = GameController::Instance()->activeBattleParticipants->GetAllPlayerEnemiesOnScreen(true, true);
        std::erase_if(enemies, [](const auto& enemy) { return !IsInPicture(*enemy); });
        return enemies;
    }

    /// Returns whether the enemy's middle or any of its colliders is on the screen. Long bodies have a collider on each part.
    static bool IsInPicture(const IHasHealthHandler& enemy) {
        const auto isSeen = [](const SceneObject* place) { return place && CameraSystem::Instance()->gameCameraBounds.Contains2D(place->Position()); };
        return isSeen(enemy.transform()) ||
               (enemy.colliderHandler && std::ranges::any_of(enemy.colliderHandler->Colliders, [&](const auto& part) { return isSeen(part->anchor.Get()); }));
    }

    void Hurt(IHasHealthHandler& enemy, float damage, const char* cause) {
        dmgInfo.SetInfo(skilledWingman.Get(), enemy.rootUnit.Get(), cause, false);
        enemy.healthHandler->DealDamage(damage, &dmgInfo, false);
    }

    void Weaken(const Ref<IHasHealthHandler>& enemy) const {
        if (enemy && enemy->debuffHandler) enemy->debuffHandler->ApplyDebuff(debuff, Vec2(0), nullptr, Vec3(0), false);
    }

    Ref<SceneObject> screenEffect;
    DebuffData debuff;
    int strikes = 0;            // running strikes; always 0 for shock grenades; above 1 only if a level event forces the skill

private:
    DamageInfo dmgInfo;
};

/// Lightning plays around all enemies, and then strikes them. Modifier in the skill's record: the damage.
class ElectroBombSkill final : public ScreenStrike {
public:
    ElectroBombSkill() : ScreenStrike(ActiveSkillType::OFFENSIVE, SkillPriority::LOW) {}

private:
    static constexpr float secondsToCharge = GameConstants::PilotSkills::TIME_TO_ELECTRO_EXPLOSION;

    void PostInitialization() override {
        ScreenStrike::PostInitialization();
        if (const SceneObject* bolts = screenEffect ? screenEffect->Find("Bolts") : nullptr)
            bolts->Get<engine::ParticleSystem>()->duration = duration - 1;
        debuff.debuffType = DebuffEffectType::ELECTRO;
        debuff.duration = duration - secondsToCharge - 1;
    }

    void ApplyEffect(const Wingmen&) override { Start(Strike()); }

    Routine Strike() {
        RoutineChanges held;
        ++strikes;
        Sounds::Play(SoundFxLabel::PilotSkill_Electrobomb);
        ScreenCanvas().ColorizeFXBackground(ScreenFxPriority::MIDDLE, 0.5f, duration - 1, darkness);
        TakeScreen(held);
        ClearSky(held, false);
        SlowMotion(held, 0.25f, duration + 1);
        co_await WaitForSecondsUnslowed(secondsToCharge);

        const Targets targets = NearestFirst();
        co_await NextFrame();
        for (const auto& target : targets)
            if (target && !target->healthHandler->isImmortal()) Weaken(target);
        co_await WaitOn(VaskTime::gameUITimeInfo, duration - secondsToCharge);

        for (const auto& target : targets)
            if (target) Hurt(*target, Value(0), "ElectroBomb");
        co_await WaitOn(VaskTime::gameUITimeInfo, 0.5f);
        co_await WaitForSecondsUnslowed(0.1f);
        held.Undo();
        --strikes;
    }

    /// Returns the enemies that lightning can hurt, from the middle of the battle area outwards.
    static Targets NearestFirst() {
        Targets targets = Enemies();
        std::erase_if(targets, [](const auto& enemy) {
            return !enemy->healthHandler || enemy->healthHandler->isImmortal() || enemy->healthHandler->hp <= 0 || !enemy->debuffHandler;
        });
        const Vec2 middle(BattleArea::Instance()->object->Position());
        std::ranges::stable_sort(targets, {}, [=](const auto& enemy) { return glm::distance(Vec2(enemy->transform()->Position()), middle); });
        return targets;
    }
};
SKILL(ELECTRO_BOMB, ElectroBombSkill)

/// A bang leaves all enemies dazed. Modifiers in the skill's record, in this order: factors for the damage that they take, and
/// for their rate of fire.
class ShockGrenadeSkill final : public ScreenStrike {
public:
    ShockGrenadeSkill() : ScreenStrike(ActiveSkillType::DEFENSIVE, SkillPriority::LOW) {}

private:
    void PostInitialization() override {
        screenEffect = ScreenCanvas().SetFxObject(ResourceUtil::LoadResourcePrefab("Prefabs/FX/FX_Screens/FX_Screens_ShockGrenade"), false, true, true);
        debuff.debuffType = DebuffEffectType::SHOCK;
        debuff.duration = duration;
        debuff.damageAmplifier = Value(0);
        debuff.shootRateModifier = Value(1);
        debuff.isActiveAbility = true;
    }

    void ApplyEffect(const Wingmen&) override { Start(Strike()); }

    Routine Strike() {
        RoutineChanges held;
        Sounds::Play(SoundFxLabel::PilotSystemShockGrenade);
        TakeScreen(held);
        ClearSky(held, true);
        co_await Seconds(0.5f);

        Sounds::Play(SoundFxLabel::AircraftAirExplosion);
        CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::WEAK, 0.5f);
        co_await Seconds(0.5f);

        for (const auto& enemy : Enemies()) Weaken(enemy);
        co_await Seconds(0.25f);
        held.Undo();
    }
};
SKILL(SHOCK_GRENADE, ShockGrenadeSkill)

/// A great bomb hits all enemies on the screen. Modifier in the skill's record: its damage, which is doubled for ground units.
class AirbombSkill final : public ScreenStrike {
public:
    AirbombSkill() : ScreenStrike(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) {
        debuff.debuffType = DebuffEffectType::EXPLOSIONS;
        debuff.duration = 2;
    }

private:
    void ApplyEffect(const Wingmen&) override { Start(Strike()); }

    Routine Strike() {
        constexpr float fall = GameConstants::PilotSkills::TIME_TO_EXPLOSION, flash = 0.5f, blast = 0.25f;      // seconds
        RoutineChanges screen, stillness;
        ++strikes;
        Sounds::Play(SoundFxLabel::Skybomb);
        TakeScreen(screen);
        ScreenCanvas().ColorizeFXBackground(ScreenFxPriority::MIDDLE, 0.5f, 1, darkness);
        ClearSky(stillness, false);
        Sounds::Play(SoundFxLabel::Skybomb);
        SlowMotion(stillness, -1, fall + flash + blast);
        co_await WaitForSecondsUnslowed(fall);

        ScreenCanvas().ColorizeFXBackground(ScreenFxPriority::MIDDLE, 0, 0.51f, Color(1, 1, 1, 1));
        CameraSystem::Instance()->AddShakePattern(SHAKE_STRENGTH::MEDIUM, flash);
        ScreenCanvas().ColorizeFXBackground(ScreenFxPriority::MIDDLE, flash, 0.75f, Color(1, 1, 1, 0));
        co_await WaitForSecondsUnslowed(flash);

        for (const auto& enemy : Enemies())
            if (enemy) Blast(enemy);
        co_await WaitForSecondsUnslowed(blast);

        stillness.Undo();
        co_await WaitForSecondsUnslowed(GameConstants::PilotSkills::TIME_TO_EFFECT_END);
        screen.Undo();
        --strikes;
    }

    void Blast(const Ref<IHasHealthHandler>& enemy) {
        if (const Ref shot = enemy.As<Projectile>()) {
            if (shot->faction == FACTION::PLAYER) return;
            shot->CountAsShotDown();
        }
        Hurt(*enemy, enemy.As<GroundUnit>() ? 2 * Value(0) : Value(0), "SkyBomb");
        Weaken(enemy);
    }
};
SKILL(AIRBOMB, AirbombSkill)

} // namespace Vask
