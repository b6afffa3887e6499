#include "audio/HeldSound.h"
#include "audio/Sounds.h"
#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/types/SkillLabel.h"
#include "core/types/SkillTypes.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "skills/pilot/PilotActiveSkill.h"
#include "skills/tools/ParkedRing.h"
#include "skills/tools/Spectacle.h"
#include "units/contacts/ColliderHandler.h"
#include "units/contacts/SimpleCollidingObject.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"
#include "wingmen/Wingman.h"
#include "world/camera/ALTITUDE.h"
#include "world/camera/BattleArea.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenFxCanvas.h"

namespace Vask {

/// A cloud that grows on its way from the middle of the battle area, stays for its lifetime, and fades. A dark cloud strikes the
/// enemies inside once a second, a bright one heals friends.
class ThunderstormCloud final : public SimpleCollidingObject {
public:
    enum class CloudType : std::uint8_t { DARK_CLOUD, HEAL_CLOUD };

    // ---- set by its template
    Ref<engine::ParticleSystem> thunderBoltFx, darkIdleFx, healIdleFx, darkActiveFx, healActiveFx;
    std::vector<Ref<engine::Sprite>> darkCloudSprites, healCloudSprites;
    Ref<engine::SpriteRenderer> cloudRenderer;

    /// Call it after Setup. `damage` is dealt by each strike, `heal` is restored per second.
    void InitializeCloud(CloudType type, float lifeTime, float damage, float heal) {
        cloudType = type;
        cloudLifeTime = lifeTime;
        damageValue = damage;
        healValue = heal;
        cloudRenderer->sprite = VaskUtil::ChooseRandomly(IsDark() ? darkCloudSprites : healCloudSprites);
        idleFxSystem = IsDark() ? darkIdleFx : healIdleFx;
        activeFxSystem = IsDark() ? darkActiveFx : healActiveFx;
        stateDurationScaleUp *= engine::Random::Play().Float(0.75f, 1.25f);
        defaultColor = cloudRenderer->color;
        healthHandler->SetImmortal(true);
        object->SetActive(false);
    }

    /// Sends the cloud to its place. A cloud that is still active begins anew.
    void SpawnCloud(Vec3 cloudTargetPosition, ALTITUDE* at) {
        object->SetActive(false);
        object->SetActive(true);
        Spawn(at, nullptr);
        // Draws the cloud below everything else at its altitude, so that it hides neither the enemies there nor their shots.
        LayerManager::Sort(this, LayerManager::GetSortingLayerForALtitude(at), RelativeSorting::BOTTOM, 0);
        targetPosition = cloudTargetPosition;
        quickVanish = false;
        GoOnTo(State::Growing);
        Grow(0);
    }

    void Vanish() { quickVanish = cloudState != State::Idle; }

    void Tick() override {
        if (VaskTime::isPaused || cloudState == State::Idle) return;
        cloudStateTimer += timeRef->deltaTime;
        if (cloudState == State::Growing) {
            Grow(std::min(1.0f, cloudStateTimer / stateDurationScaleUp));
            if (cloudStateTimer < stateDurationScaleUp) return;
            idleFxSystem->Play();
            return GoOnTo(State::Active);
        }
        WobbleCloudSprite();
        if (cloudState == State::Fading) return FadeAway();
        if (!quickVanish && cloudStateTimer <= cloudLifeTime) return Thunder();
        colliderHandler->DisableAllColliders(false);
        thunderBoltFx->Stop();
        idleFxSystem->Stop();
        GoOnTo(State::Fading);
    }

    void CollisionDetected(Collider&, Collider& otherCollider) override {
        const Ref<IHasColliderHandler> other = otherCollider.colliderHandler->colliderObject;
        if (cloudState != State::Active || !other->healthHandler || !touched.Add(other->rootUnit)) return;
        if (IsDark() && other->faction != FACTION::PLAYER) Strike(*other);
        if (!IsDark() && other.As<Wingman>()) Heal(*other);
    }

    void OnTeardown() override {
        SimpleCollidingObject::OnTeardown();
        cloudEffectSound.StopNow();
    }

private:
    enum class State : std::uint8_t { Idle, Growing, Active, Fading };
    static constexpr float CLOUD_SCALE_FACTOR = 5, CLOUD_SPRITE_SCALE = 0.5f;

    bool IsDark() const { return cloudType == CloudType::DARK_CLOUD; }

    void GoOnTo(State next) {
        cloudState = next;
        cloudStateTimer = damageRateTimer = 0;
        somethingIsColliding = canDealDamage = false;
    }

    void Grow(float part) {
        object->SetPosition(engine::Lerp(BattleArea::Instance()->object->Position(), targetPosition, part));
        object->SetLocalScale(Vec3(CLOUD_SCALE_FACTOR * altitude->scaleFactor * part));
        cloudRenderer->color = engine::Lerp(VaskUtil::Invisible_Color, defaultColor, part);
    }

    void FadeAway() {
        cloudRenderer->color = engine::Lerp(defaultColor, VaskUtil::Invisible_Color, cloudStateTimer);
        if (cloudStateTimer < 1) return;
        GoOnTo(State::Idle);
        ReturnToSpawner();
        object->SetActive(false);
    }

    void WobbleCloudSprite() {
        cloudRenderer->object->SetLocalScale(Vec3(CLOUD_SPRITE_SCALE + 0.1f * std::sin(cloudScaleTimer)));
        cloudScaleTimer += 5 * timeRef->deltaTime;
    }

    // Lets lightning strike in a single frame, the one after an enemy has touched the cloud. The next strike comes a second later
    // at the earliest.
    void Thunder() {
        constexpr float damageRate = 1;
        if (!somethingIsColliding) return;
        canDealDamage = !canDealDamage && damageRateTimer == 0;
        if (canDealDamage) {
            thunderBoltFx->Play();
            return Sound(SoundFxLabel::PilotSkill_ThunderStormDamage);
        }
        if ((damageRateTimer += timeRef->deltaTime) <= damageRate) return;
        damageRateTimer = 0;
        somethingIsColliding = false;
        thunderBoltFx->Stop();
    }

    void Strike(const IHasColliderHandler& enemy) {
        somethingIsColliding = true;
        if (!canDealDamage) return;
        activeFxSystem->Play();
        dmgInfo.SetInfo(damageReferenceUnit.Get(), enemy.rootUnit.Get(), damageName, false);
        enemy.healthHandler->DealDamage(damageValue, &dmgInfo, false);
    }

    void Heal(const IHasColliderHandler& wingman) {
        wingman.healthHandler->Heal(healValue * timeRef->deltaTime, nullptr);
        activeFxSystem->Play();
        Sound(SoundFxLabel::PilotSkill_ThunderStormHeal);
    }

    void Sound(SoundFxLabel label) {
        if (!cloudEffectSound.IsPlaying()) cloudEffectSound = Sounds::Play(label, {.source = object});
    }

    CloudType cloudType = CloudType::DARK_CLOUD;
    Ref<engine::ParticleSystem> idleFxSystem, activeFxSystem;
    Color defaultColor;
    float damageValue = 1, healValue = 1;
    float stateDurationScaleUp = 2, cloudLifeTime = 10;     // seconds

    State cloudState = State::Idle;
    float cloudStateTimer = 0;
    float cloudScaleTimer = 0;
    float damageRateTimer = 0;          // seconds since the last strike
    bool somethingIsColliding = false;
    bool canDealDamage = false;         // in this frame
    bool quickVanish = false;
    Vec3 targetPosition{0};
    HeldSound cloudEffectSound;
};
FIELDS(ThunderstormCloud, SimpleCollidingObject, thunderBoltFx, darkIdleFx, healIdleFx, darkActiveFx, healActiveFx, darkCloudSprites,
       healCloudSprites, cloudRenderer)

/// Clouds all over the battle area. Modifiers in the skill's record, in this order: the damage of a strike; the healing a
/// second; how many are dark; how many bright.
class ThunderStormSkill final : public PilotActiveSkill {
public:
    ThunderStormSkill() : PilotActiveSkill(ActiveSkillType::OFFENSIVE, SkillPriority::HIGH) { displayFullscreenEffect = false; }

private:
    using CloudType = ThunderstormCloud::CloudType;

    void PostInitialization() override {
        for (int i = 0; i < engine::Truncate(Value(3)); ++i) MakeCloud("ThunderStormCloud_Heal", CloudType::HEAL_CLOUD, FACTION::ALLIES);
        for (int i = 0; i < engine::Truncate(Value(2)); ++i) MakeCloud("ThunderStormCloud_Damage", CloudType::DARK_CLOUD, skilledWingman->faction);
    }

    // Makes a cloud. Clouds touch only units of a side other than `faction`, so bright clouds, which heal the players, must not
    // be on the players' side.
    void MakeCloud(const char* cloudName, CloudType type, FACTION faction) {
        SceneObject* made = MakeParked(SkillTemplate(0));
        if (!made) return;
        made->name = cloudName;
        const Ref cloud = made->Get<ThunderstormCloud>();
        cloud->Setup({.spawner = SkillObjectParent(), .altitude = AltitudeOf(*skilledWingman), .faction = faction, .baseHealth = 66666,
                      .colliderRadius = 2, .damageReference = skilledWingman, .colliderType = ColliderType::PROJECTILE, .isActiveAbility = true});
        cloud->InitializeCloud(type, duration, Value(0), Value(1));
        thunderStormClouds.push_back(cloud);
    }

    void ApplyEffect(const Wingmen&) override {
        changes.Undo();
        std::vector<Vec3> cells = Quadrants();
        VaskUtil::Shuffle(cells);
        for (std::size_t i = 0; i < std::min(cells.size(), thunderStormClouds.size()); ++i)
            thunderStormClouds[i]->SpawnCloud(cells[i], AltitudeOf(*skilledWingman));

        Sounds::Play(SoundFxLabel::PilotSkill_ThunderStorm_Start, {.source = BattleArea::Instance()->object});
        TintGround(changes, Color(0, 0, 0, 0.5f), 0.5f, duration + 2);
        // Pauses after one or two flashes, because explosions flash too, and more than three flashes a second can cause seizures.
        ScreenCanvas().ColorizeFxOverlay(FxColorOverlayID::ADDITIONAL_FX, Color(1, 1, 1, 0.75f), duration + 1, 0.1f, {1, 3}, {1, 2});
    }

    // Ends the flashes when a boss is killed, because its end has flashes of its own.
    void Update() override {
        PilotActiveSkill::Update();
        if (Ref bosses = BossPreloader::Instance(); bosses && bosses->bossKilled) ScreenCanvas().EndFxOverlay(FxColorOverlayID::ADDITIONAL_FX);
    }

    /// Returns the middles of four by three cells of the battle area, row by row from the upper left.
    static std::vector<Vec3> Quadrants() {
        constexpr int columns = 4, rows = 3;
        const BattleArea& area = *BattleArea::Instance();
        const Vec2 size = Vec2(area.battleAreaBounds.extents) * 2.0f;
        std::vector<Vec3> cells;
        for (int row = 0; row < rows; ++row)
            for (int column = 0; column < columns; ++column) {
                const Vec2 part((float(column) + 0.5f) / columns - 0.5f, 0.5f - (float(row) + 0.5f) / rows);
                cells.emplace_back(Vec2(area.object->Position()) + part * size, 0);
            }
        return cells;
    }

    void CleanUp() override {
        PilotActiveSkill::CleanUp();
        for (const auto& cloud : thunderStormClouds) cloud->Vanish();
        ScreenCanvas().EndFxOverlay(FxColorOverlayID::ADDITIONAL_FX);
    }

    std::vector<Ref<ThunderstormCloud>> thunderStormClouds;     // the bright ones first
};
SKILL(THUNDERSTORM, ThunderStormSkill)

} // namespace Vask
