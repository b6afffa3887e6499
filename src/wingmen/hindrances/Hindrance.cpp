/*
 * Carries a pilot's weakness from its first signs to its end, and leaves the details to derived
 * classes. TriggerVisualEffect shows the signs, Activate shows them if need be and calls
 * NegativeEffect, and Tick counts the time until NegativeEffectCleanUp. The three change lists are
 * the shared state: each step that alters the aircraft notes there how to take it back, and the
 * cleanup undoes them all. Initialize has to come before the rest, because it sets the pilot and
 * builds the effect.
 */
#include "wingmen/hindrances/Hindrance.h"

#include "audio/Sounds.h"
#include "content/ResourceUtil.h"
#include "core/VaskUtil.h"
#include "core/constants/Score.h"
#include "core/time/VaskTime.h"
#include "core/types/GameConstants.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/particles/ParticleSystem.h"
#include "flow/game/GameController.h"
#include "hud/player/PlayerAircraftInfoHUD.h"
#include "save/statistics/RunStatisticsManager.h"
#include "save/statistics/ScoreCalculator.h"
#include "skills/effects/Effect.h"
#include "story/cutscenes/SkipHandler.h"
#include "units/aircraft/PlayerAircraft.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/AcrophobiaHindrance.h"
#include "wingmen/hindrances/BloodLustHindrance.h"
#include "wingmen/hindrances/EnragedHindrance.h"
#include "wingmen/hindrances/HallucinatingHindrance.h"
#include "wingmen/hindrances/NarcolepsyHindrance.h"
#include "wingmen/hindrances/NightblindHindrance.h"
#include "wingmen/hindrances/PoisonedHindrance.h"
#include "wingmen/hindrances/SchizophreniaHindrance.h"
#include "world/effects/EffectsPool.h"
#include "world/layers/LayerManager.h"
#include "world/screen/ScreenEffects.h"

namespace Vask {

FIELDS(Hindrance, Component, type)

// ---- set-up

template<class Kind>
static Hindrance* AddKind(SceneObject& aircraft) { return aircraft.GetOrAdd<Kind>(); }

// Finds the row for the pilot's name and adds that component to the aircraft, or takes the one
// that is there already. A pilot whose kind has no row gets null.
Hindrance* Hindrance::AddWingmanSpecificHindrance(Wingman& wingman, const Info& hindranceInfo) {
    using enum HINDRANCE_TYPE;
    // Ties each kind to its class and its effect. A new kind needs a row here, otherwise its
    // pilots go without a hindrance.
    static constexpr struct {
        HINDRANCE_TYPE type;
        Hindrance* (*add)(SceneObject&);
        const char* effect;
    } kinds[] = {
        {POISONED, AddKind<PoisonedHindrance>, "Prefabs/FX/FX_Wingman/FX_Aircraft_Hindrance_Poison"},
        {ENRAGED, AddKind<EnragedHindrance>, "Prefabs/FX/FX_Wingman/FX_Aircraft_Hindrance_Rage"},
        {ACROPHOBIA, AddKind<AcrophobiaHindrance>, "Prefabs/FX/FX_Wingman/FX_Aircraft_Hindrance_Fear"},
        {NARCOLEPSY, AddKind<NarcolepsyHindrance>, "Prefabs/FX/FX_Wingman/FX_Aircraft_Hindrance_Sleep"},
        {HALLUCINATING, AddKind<HallucinatingHindrance>, "Prefabs/FX/FX_Aircraft/FX_Aircraft_Hindrance_Halluzinations"},
        {NIGHTBLIND, AddKind<NightblindHindrance>, "Prefabs/FX/FX_Aircraft/FX_Aircraft_Hindrance_NightBlind"},
        {BLOOD_LUST, AddKind<BloodLustHindrance>, "Prefabs/FX/FX_Aircraft/FX_Aircraft_Hindrance_Bloodlust"},
        {SCHIZOPHRENIA, AddKind<SchizophreniaHindrance>, "Prefabs/FX/FX_Aircraft/FX_Aircraft_Hindrance_Shizo"},
    };
    for (const auto& kind : kinds) {
        if (kind.type != GameConstants::WingmanToHindrance(wingman.wingmanName)) continue;
        Hindrance* hindrance = kind.add(*wingman.object);
        hindrance->Initialize(kind.type, hindranceInfo, wingman, kind.effect);
        return hindrance;
    }
    return nullptr;
}

void Hindrance::Initialize(HINDRANCE_TYPE kind, const Info& hindranceInfo, Wingman& wingman, const char* effectPath) {
    type = kind;
    affectedWingman = &wingman;
    // Only a starting value, since Activate replaces it with the level's own duration.
    duration = hindranceInfo.wingmanHindrance.value_or(WingmanData::HindranceInfo()).hindranceDuration;
    hindranceLogInfo = {.hindranceType = kind, .pilot = &wingman};

    const SceneObject* pattern = ResourceUtil::LoadResourcePrefab(effectPath, DLC::BASE_GAME);
    if (!pattern) engine::LogError("There is no effect at \"", effectPath, "\"");
    // If the effect cannot be loaded, an empty object takes its place, so that the later steps
    // still have something to switch on and off, only without particles.
    effectObject = pattern ? engine::Instantiate(pattern, object) : SceneObject::Make("Hindrance", object);
    VaskUtil::SetParentReset(effectObject.Get(), object);
    effectObject->SetActive(false);
    // The effect has just been switched off, so the search has to include inactive objects.
    for (auto* system : effectObject->GetAllInChildren<engine::ParticleSystem>(engine::WithInactive)) effectParticleSystems.push_back(system);
    hindranceEffect = std::make_shared<Effect>(effectObject.Get());
    // Comes last, so that derived classes find the type, the pilot and the effect ready.
    HindranceSpecificSetup(hindranceInfo);
}

// ---- the hindrance begins

void Hindrance::Activate(float newDuration, float chance) {
    if (!affectedWingman || affectedWingman->alreadyDeadOrGone) return;
    // A restart first takes back the changes of the running hindrance, otherwise NegativeEffect
    // would put the same changes on top of them. Listeners of OnHindranceEnded are told about this
    // end, too.
    if (active) NegativeEffectCleanUp();
    breakOutChance = chance;
    hindranceTimer = 0;
    duration = newDuration;
    active = true;
    // These go into `untilEnd` after the cleanup above, which would have removed them again. They
    // must outlast a death, so `untilDeath` would be the wrong list.
    untilEnd.Listen(affectedWingman, &Wingman::onDeath, {this, &Hindrance::OnKilledWhileActive});
    untilEnd.Listen(affectedWingman, &Wingman::onRespawn, {this, &Hindrance::OnRespawnWhileActive});
    // Does nothing if the first signs show already. Otherwise it makes them now, and the Undo
    // below directly takes back those noted in `untilStart`, so NegativeEffect meets the aircraft
    // without them in both cases.
    TriggerVisualEffect();
    untilStart.Undo();
    NegativeEffect();
}

void Hindrance::TriggerVisualEffect() {
    // The flag stays set until the cleanup, so signs followed by Activate give one sound and one
    // entry in the statistics, not two.
    if (std::exchange(visualsAlreadyTriggered, true)) return;
    ShowSymptoms();
    ShowEffect(true);
    TriggerSfx();
    Ref game = GameController::Instance();
    if (game && game->runStatisticsManager) game->runStatisticsManager->SomeHindranceHasBeenTriggered(&hindranceLogInfo);
}

void Hindrance::ShowEffect(bool show) {
    // A dead computer pilot's aircraft is inactive. When it becomes active again, the effect has to play again, too.
    for (const auto& system : effectParticleSystems)
        if (system) system->playOnActivate = show;
    if (!show) return hindranceEffect->DeActivateEffect();
    effectObject->SetActive(true);
    hindranceEffect->ActivateEffect(affectedWingman.Get(), false);
    LayerManager::SortRelativeOverAndUnder(hindranceEffect.get(), affectedWingman.Get(), RelativeHeight::SAME, false);
}

void Hindrance::NegativeEffect() {
    Ref effects = EffectsPool::Instance();
    // `activationEffect` is false until a derived class calls Take with settings that turn it on,
    // so a class without such settings shows no burst here.
    if (!activationEffect || !effects) return;
    effects->Get(activationFX, affectedWingman.Get(), RelativeHeight::OVER, object, true, RelativeHeight::OVER);
}

// ---- the hindrance ends

void Hindrance::Tick() {
    // The timer stands still while a cutscene is being skipped, so the hindrance does not run out
    // meanwhile.
    if (active && !SkipHandler::IsSkippingActive()) EndCheck();
}

void Hindrance::EndCheck() {
    // Compares before it adds: with a duration of 3 and steps of 0.5, the sixth call brings the
    // timer to 3 and the seventh ends the hindrance. Running out goes straight to the cleanup and
    // not through DeActivate, so rewards that derived classes pay there are left out.
    if (hindranceTimer >= duration && !stayActiveTillTrigger) NegativeEffectCleanUp();
    else hindranceTimer += DeltaTime();
}

void Hindrance::DeActivate() {
    // Also ends a hindrance that only shows its first signs; End, in contrast, needs an active
    // one.
    if (GetHindranceIsSomehowTriggered()) NegativeEffectCleanUp();
}

void Hindrance::NegativeEffectCleanUp() {
    for (WingmanChanges* changes : {&untilStart, &untilDeath, &untilEnd}) changes->Undo();
    // The flags and the timer are reset before OnHindranceEnded, so a listener already sees an
    // idle hindrance.
    active = visualsAlreadyTriggered = false;
    hindranceTimer = 0;
    ShowEffect(false);
    OnHindranceEnded();
}

// Ends the hindrance, because its sounds and vibrations would outlive the level. Leaves out what derived classes do at the end,
// such as rewards.
void Hindrance::OnTeardown() {
    // The class name in the call bypasses overrides of the cleanup.
    if (GetHindranceIsSomehowTriggered()) Hindrance::NegativeEffectCleanUp();
}

// ---- tools for derived classes

void Hindrance::Warn(WingmanChanges& until, const std::string& text, float seconds, float blinkingRate, bool fades) {
    Ref effects = ScreenEffects::Instance();
    if (effects) effects->ShowWarningMessage(text, "", seconds, blinkingRate, fades, true, false);
    // Hides the message when the changes are undone, even if its `seconds` are not over yet.
    until.OnUndo(effects, [](ScreenEffects& same) { same.HideWarningMessage(true); });
}

void Hindrance::SetWarningRate(float blinkingRate) {
    if (Ref effects = ScreenEffects::Instance()) effects->UpdateWarningMessageBlinking(blinkingRate);
}

void Hindrance::ShowBlockedIconAtWingman(WingmanChanges& until) const {
    // Only a player's aircraft has this ring, so for a computer pilot nothing is shown and nothing
    // is noted for undoing.
    const auto player = affectedWingman.As<PlayerAircraft>();
    if (!player || !player->playerHud) return;
    player->playerHud->SetBlockedIcon(true);
    until.OnUndo(player->playerHud, [](PlayerAircraftInfoHUD& ring) { ring.SetBlockedIcon(false); });
}

Ref<SoundInstance> Hindrance::PlayLoop(WingmanChanges& until, SoundFxLabel label, bool alwaysHearable) const {
    const SoundInstanceRef sound = Sounds::Play(label, {.source = object, .alwaysHearable = alwaysHearable});
    until.OnUndo(sound, [](SoundInstance& same) { same.StopSound(false); });
    return sound;
}

void Hindrance::PlaySound(SoundFxLabel label, bool alwaysHearable) const {
    Sounds::Play(label, {.source = object, .alwaysHearable = alwaysHearable});
}

void Hindrance::HandOnLead() const {
    Ref wingmen = WingmanManager::Instance();
    // A pilot who does not lead must not set off a change of leader.
    if (wingmen && wingmen->leader == affectedWingman) wingmen->ExchangeLeader(affectedWingman.Get());
}

void Hindrance::Reward(BonusScoreConditionType condition, float reached, float whole, SceneObject* anchor) const {
    constexpr int points = GameConstants::Score::BONUS_SCORE_MAX_HINDRANCE;
    if (Ref score = ScoreCalculator::Instance()) score->EnqueueBonusScore(points, 1, condition, reached, whole, anchor ? anchor : object);
}

// The offset starts from the given place and not from the present position, so repeated calls with
// the same place do not let the aircraft drift away.
void Hindrance::Shake(Vec3 place) const { object->SetPosition(place + Vec3(engine::Random::Play().InsideDisc() * 0.1f, 0)); }

// Uses the pilot's own clock, so the hindrance lasts longer if that clock runs slower.
float Hindrance::DeltaTime() const { return affectedWingman->timeRef->deltaTime; }

bool Hindrance::IsGameplay() {
    Ref game = GameController::Instance();
    return game && game->currentGameState() == GameState::GAMEPLAY;
}

} // namespace Vask
