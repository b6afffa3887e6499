/*
 * Plays the end of the fight: the snake wakes, lightning from its eyes reaches for the squad's
 * leader, and it dies when its head has taken enough hits. TansitionToFinalPhase gives it back its
 * colour and its eyes, then starts Convert, which aims the head and handles lightning, sound and
 * vibration. Phase6 deals the damage and calls in adds, until FinalBlowCounter reaches its limit.
 * Clearing conversionActiv then ends Convert, and SlayTheSnake and FadeTheStorm take over.
 */
#include "audio/Sounds.h"
#include "bosses/common/Switcher.h"
#include "bosses/snake/Boss_Snake.h"
#include "bosses/snake/Snake.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "database/GlobalVibrationData.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "input/vibration/VibrationManager.h"
#include "skills/effects/LightningBranch.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/camera/BattleArea.h"

namespace Vask {

/// How the eyes flicker: seconds off and on in turn.
static constexpr float eyesOpen[] = {0, 0.333f, 0.333f, 0.333f}, eyesBreak[] = {0.1f, 0.2f, 0.1f, 0.2f, 0.1f, 0.1f};

// ---- the snake wakes

Routine Boss_Snake::TansitionToFinalPhase() {
    co_await WaitOn(*timeRef, p5DelayTillColorizeBack);
    // Runs beside the wait below. With the default delays, the colour is back after 4 + 2 = 6
    // seconds, 2 seconds before the eyes begin to flicker.
    Start(ColorizeBack());
    co_await WaitOn(*timeRef, p5DelayTillEyesActiveBack);
    co_await FlickerEyes(eyesOpen);
    snake->readyForTheFinalBlow = true;
    finalMark->SetActive(true);
    Start(Convert());
}

Routine Boss_Snake::ColorizeBack() {
    constexpr float seconds = 2;
    for (Tween waking(*timeRef, seconds); waking; co_await waking.Next()) {
        const float alpha = engine::Lerp(p5SnakeWhitenening, 1, waking.Part());
        for (engine::SpriteRenderer* renderer : snake->BodyRenderers()) renderer->color.a = alpha;
        // The head is only half as white as the body: with p5SnakeWhitenening at 0.5, the body's
        // alpha rises from 0.5 to 1, the head's from 0.75 to 1.
        for (engine::SpriteRenderer* renderer : snake->HeadRenderers()) renderer->color.a = (alpha + 1) / 2;
    }
}

// Entries with an even index hide the eyes, those with an odd one show them, so a list of even
// length leaves them shown.
Routine Boss_Snake::FlickerEyes(std::span<const float> seconds) {
    for (std::size_t i = 0; i < seconds.size(); ++i) {
        ShowEyes(i % 2);
        co_await WaitOn(*timeRef, seconds[i]);
    }
}

void Boss_Snake::ShowEyes(bool shown) {
    for (const auto& eye : {eyeEffectLeft, eyeEffectRight}) eye->SetEnabled(shown);
}

// ---- the conversion

// Draws lightning from the snake's eyes to the leader, unless the leader is outside the battle area. Phase6 hurts the leader
// there, too.
Routine Boss_Snake::Convert() {
    const Ref squad = WingmanManager::Instance();
    snake->headRotation = Snake::HeadRotation::TARGETING;
    Ref<Wingman> leader;
    for (bool isShown = false; conversionActiv; co_await NextFrame()) {
        if (leader != squad->leader) {
            leader = squad->leader;
            snake->NewHeadTarget(squad->GetSpecificWingmanTarget(leader->wingmanName));
            // A new leader counts as not yet reached, so that the vibration is made anew below for
            // that player's pad, even if the lightning reached the old leader a frame ago.
            isShown = false;
            SilenceConversion();
        }
        snake->UpdateHeadRotation(DeltaTime());
        const bool reaches = leader && !leader->alreadyDeadOrGone && BattleArea::Instance()->IsInsideBattleArea(leader->object->Position());
        DrawLightning(reaches ? leader.Get() : nullptr);
        if (reaches && !conversionSFX.IsPlaying())
            conversionSFX = Sounds::Play(SoundFxLabel::PilotSkill_Puppeteer, {.source = snake->head, .alwaysHearable = true});
        // Stores the new state and compares it with the old one. Only a change gets past this
        // line: false to true starts the vibration, true to false silences everything.
        if (std::exchange(isShown, reaches) == reaches) continue;
        if (reaches) {
            conversionVibration = std::make_shared<VibrationSourceNode>(VibrationManager::Curves().bossSnake.corruption, PadSlots::OnlyOf(leader.As<PlayerAircraft>()->player.Get()), 0.0f);
            VibrationManager::PlayVibration(VibrationType::Hindrance, conversionVibration);
        } else {
            SilenceConversion();
        }
    }
    DrawLightning(nullptr);
    SilenceConversion();
}

void Boss_Snake::SilenceConversion() {
    conversionSFX.StopNow();
    if (conversionVibration) conversionVibration->Stop();
}

// Without a victim, each line runs from an eye to itself with no width, so nothing of it is seen.
// `conversionLightning` must hold two entries, the left eye's first.
void Boss_Snake::DrawLightning(const Wingman* victim) {
    constexpr float width = 0.333f;
    const Ref<engine::SpriteRenderer> eyes[] = {eyeEffectLeft, eyeEffectRight};
    for (std::size_t i = 0; i < std::size(eyes); ++i) {
        const SceneObject& eye = *eyes[i]->object;
        conversionLightning[i]->UpdateSimpleLightningLine(eye, victim ? *victim->object : eye, 1, victim ? 1 : 0, victim ? width : 0);
    }
}

Routine Boss_Snake::Phase6() {
    CloseScene();
    enrageModule.Reset(p6EnrageStartTime, p6EnrageMaxTime);
    p6SpawnModule.SpawnNextAddsNow();
    snake->faction = faction;
    snake->OnlyHeadCollides();
    // Has to come after CloseScene, from which on nothing hurts the snake.
    snake->Protect(false);
    snake->healthHandler->ExchangeHighlightRenderer(snake->HeartRenderers());

    for (float hurtTimer = 0; snake->FinalBlowCounter < p6HitsTillSnakeIsDefeated; co_await NextFrame()) {
        enrageModule.UpdateEnragedFactor(DeltaTime());
        p6SpawnModule.CheckForSpawningAdds(enrageModule.Between(p6spawnDurationBase, p6spawnDurationEnraged));
        // Damage comes in ticks, but for the time that really passed: at 2 a second and a tick of
        // 1, a timer at 1.05 costs the leader 2.1. A tick without a leader is dropped, as the
        // timer restarts either way.
        if ((hurtTimer += DeltaTime()) < p6ConversionDamageTick) continue;
        if (const Ref leader = WingmanManager::Instance()->leader) {
            dmgInfoDebuff.SetInfo(this, leader.Get(), "", false);
            leader->healthHandler->DealDamage(p6ConversionDPS * hurtTimer, &dmgInfoDebuff, false);
        }
        hurtTimer = 0;
    }
    Stop(transition);
    // Convert runs on its own and sees this at its next check; it then takes back lightning, sound
    // and vibration itself.
    conversionActiv = false;
    finalMark->SetActive(false);
    p6SpawnModule.KillAllAdds();
    Start(SlayTheSnake());
    Start(FadeTheStorm());
    if (meteorSFX) meteorSFX->EndSound(object, true, false);
}

// ---- the snake's death

Routine Boss_Snake::FadeTheStorm() {
    // Cleared before the wait, so the ring stops being deadly a second before its effect
    // disappears.
    meteorStormIsDeadly = false;
    co_await WaitOn(*timeRef, 1);
    meteorStorm->object->SetActive(false);
}

// Plays the snake's death: its segments vanish from the tail on, and at last its head falls.
Routine Boss_Snake::SlayTheSnake() {
    // `explodes` is a part of the fall, not a time: 0.9 of the default 3 seconds is 2.7 seconds,
    // when the head is down to 0.19 of its size.
    constexpr float fading = 0.8f, segmentDelay = 0.1f, explodes = 0.9f, finalSize = 0.1f;
    snake->ToggleCollision(false);
    co_await WaitOn(*timeRef, deathInitialDelay);
    co_await FlickerEyes(eyesBreak);
    // Needed because eyesBreak has an even number of entries and so ends with the eyes shown.
    ShowEyes(false);
    snakeSlayFx->Play();
    co_await WaitOn(*timeRef, outroInitialDelayDuration);

    Sounds::Play(SoundFxLabel::BossCrash, {.source = snake->head, .alwaysHearable = true});
    snake->PlayDeathAnimation();
    for (float time = 0; snake->VanishSegments(time, fading, segmentDelay); co_await NextFrame()) time += DeltaTime();

    SceneObject& head = *snake->head;
    // Taken once, because each frame scales this first size; scaling the current one would shrink
    // the head ever faster.
    const Vec3 size = head.LocalScale();
    Vec3 list = head.Angles();
    for (Tween fall(*timeRef, outroFallDownDuration); fall; co_await fall.Next()) {
        if (fall.Part() > explodes && !std::exchange(deathThroesFinished, true)) {
            finalExplosion->Activate();
            Sounds::Play(SoundFxLabel::BossExplosion, {.source = finalExplosion->object, .alwaysHearable = true});
        }
        head.SetLocalScale(size * engine::Lerp(1.0f, finalSize, fall.Part()));
        // The head tips by at most 15 and 9 degrees a second, so in 3 seconds by no more than 45
        // and 27. If it starts farther away than that, it does not reach 22 and 5.
        list = {engine::MoveTowards(list.x, 22.0f, 15 * DeltaTime()), engine::MoveTowards(list.y, 5.0f, 9 * DeltaTime()), list.z};
        head.SetAngles(list);
    }
    snake->KillMe();
}

} // namespace Vask
