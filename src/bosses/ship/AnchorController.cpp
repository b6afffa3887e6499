/*
 * Shoots an anchor out on its chain as an attack, and lets the chain dangle from a wreck.
 * DropDatAnchor accepts an attack only in INACTIVE and starts Attack, a coroutine that runs the
 * warning, the shooting out, an optional swing, the pull back and the fading glow one after
 * another, then sets INACTIVE again. PayOut places the links for a given part of the length, and
 * allowCollision decides whether ShootOut may make the anchor deadly. GoSlack waits for a running
 * attack before it takes over the chain.
 */
#include "bosses/ship/AnchorController.h"

#include "audio/SoundInstance.h"
#include "audio/Sounds.h"
#include "bosses/common/Boss.h"
#include "core/VaskUtil.h"
#include "core/time/Waits.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "wingmen/Wingman.h"
#include "units/contacts/ColliderHandler.h"
#include "units/health/HealthHandler.h"

namespace Vask {

FIELDS(AnchorController, VaskModularUnit, rotationSegment, anchorPullSegment, anchorSegments, anchorEnd, hidingBorder, leftRetract, effect,
       prewarnGlow, anchorExtensionRest, anchorExtensionScaleMax, anchorSegmentDistanceBase, anchorSegmentDistanceExtended)

void AnchorController::Initialize(VaskModularUnit& ship, const Settings& newSettings) {
    constexpr float tipRadius = 0.75f;
    Initialize();
    damageDealer = &ship;
    faction = ship.faction;
    timeRef = ship.timeRef;
    settings = newSettings;
    anchorInitialAngle = object->Angles().z;
    colliderHandler->battleAreaCheckTransform = anchorEnd;
    colliderHandler->InitializeSimpleCollider(ColliderType::AIRCRAFT, tipRadius, this, anchorEnd.Get());
    colliderHandler->DisableAllColliders(false);

    chain = {anchorPullSegment->Get<engine::SpriteRenderer>()};
    // The list is shifted by one: it starts with the pull segment's sprite, so chain[i] belongs to
    // the piece before anchorSegments[i], and the last segment has no entry. With 5 segments it
    // holds 5 sprites. ShootOut and Retract index both lists together and rely on equal sizes,
    // hence on at least one segment.
    for (std::size_t i = 0; i + 1 < anchorSegments.size(); ++i) chain.emplace_back(anchorSegments[i]->Get<engine::SpriteRenderer>());
    PayOut(0, 0);
    HideChain();
    SetPrewarnAlpha(0);
}

void AnchorController::SetAnchorValues(float extensionMax, float maxDeltaAngle, bool skipWarning) {
    // An attack under way keeps its length, which Attack got by value, but Swing reads the new
    // angle from its next frame on.
    settings.extensionMax = extensionMax;
    settings.maxDeltaAngle = maxDeltaAngle;
    skipPrewarm = skipWarning;
}

void AnchorController::SetPrewarnAlpha(float newAlpha) { prewarnGlow->color.a = newAlpha; }

void AnchorController::OnDeactivated() {
    anchorSound.StopNow();
    VaskModularUnit::OnDeactivated();
}

// ---- an attack

bool AnchorController::DropDatAnchor(ALTITUDE* targetAltitude, Vec3 dropTarget, bool swingIt) {
    if (anchorState == AnchorStates::INACTIVE) VaskUtil::RotateTowards(rotationSegment.Get(), dropTarget, 720, 1, settings.maxDeltaAngle, anchorInitialAngle);
    return DropDatAnchor(targetAltitude, swingIt);
}

bool AnchorController::DropDatAnchor(ALTITUDE* targetAltitude, bool swingIt) {
    enteredBattleArea = true;
    if (anchorState != AnchorStates::INACTIVE) return false;
    anchorState = AnchorStates::PREWARN;
    // RetractAnchorNow may have cleared this during the last attack.
    allowCollision = true;
    altitude = targetAltitude;
    Start(Attack(swingIt, settings.extensionMax, settings.prewarnDuration));
    return true;
}

Routine AnchorController::Attack(bool swingIt, float extension, float warning) {
    if (!skipPrewarm) co_await Prewarn(warning);
    const SoundFxLabel rattle = swingIt ? SoundFxLabel::BossShipAnchorSwing : SoundFxLabel::BossShipAnchor;
    anchorSound = Sounds::Play(rattle, {.source = anchorEnd, .alwaysHearable = true});
    co_await ShootOut(extension);
    if (swingIt) co_await Swing();
    else if (anchorSound) anchorSound->EndSound(anchorEnd.Get(), true, false);
    effect->Stop();
    effect->Clear();
    // With the same extension as before, pulling in begins where shooting out ended.
    co_await Retract(extension);
    co_await EndGlow();
    rotationSegment->SetLocalAngles({0, 0, 0});
    anchorState = AnchorStates::INACTIVE;
}

Routine AnchorController::GoSlack() {
    constexpr int sways = 3;
    while (anchorState != AnchorStates::INACTIVE) co_await NextFrame();
    // Keeps ShootOut from switching on the effect and the collider. ShootOut also leaves the state
    // at SHOOT_OUT, so DropDatAnchor refuses attacks from then on.
    allowCollision = false;
    co_await ShootOut(settings.extensionMax);
    SetupAnchorSegments();
    // A call moves only the first unfinished link, and there are as many calls in a frame as
    // links: with 5 links, one link can get five steps in a frame. A call returns true when a sway
    // is complete, and the third one ends the loop.
    for (int sway = 0; sway < sways; co_await NextFrame())
        for (std::size_t link = 0; link < segments.size() && sway < sways; ++link) sway += UpdateAnchorSegmentSwing();
    ChangeSegmentSwingMode(true);
    while (!UpdateAnchorSegmentEnd()) co_await NextFrame();
}

Routine AnchorController::Prewarn(float seconds) {
    for (Tween warning(*timeRef, seconds); warning; co_await warning.Next()) SetPrewarnAlpha(Boss::GlowPulse(warning.Part(), settings.prewarnGlowCount));
}

Routine AnchorController::ShootOut(float extension) {
    anchorState = AnchorStates::SHOOT_OUT;
    for (Tween out(*timeRef, settings.extensionDuration); out; co_await out.Next()) {
        // The first tenth of the time is harmless. allowCollision is checked in each frame, so
        // RetractAnchorNow can still prevent the switching on before this point.
        if (out.Part() > 0.1f && allowCollision && !effect->IsPlaying()) {
            effect->Play();
            colliderHandler->EnableAllColliders(false);
        }
        PayOut(out.Part(), extension);
        for (std::size_t i = 0; i < chain.size(); ++i) {
            const float beside = anchorSegments[i]->Position().x - hidingBorder->Position().x;
            // With leftRetract, a segment at x -3 and a border at -1 give -2, so the sprite is
            // shown. It stays visible until Retract.
            if (leftRetract ? beside < 0 : beside > 0) chain[i]->color.a = 1;
        }
    }
}

Routine AnchorController::Swing() {
    anchorState = AnchorStates::SWING;
    for (Tween swing(*timeRef, settings.swingDuration); swing; co_await swing.Next()) {
        // Part times duration is the time gone by, so swingSpeed is in radians a second. With a
        // speed of 1.57 and a limit of 30 degrees, the chain reaches 30 degrees after 1 second and
        // is back in the middle after 2.
        const float turn = std::sin(swing.Part() * settings.swingDuration * settings.swingSpeed) * settings.maxDeltaAngle;
        rotationSegment->SetLocalAngles({0, 0, settings.startSwingClockwise ? turn : -turn});
    }
}

Routine AnchorController::Retract(float extension) {
    constexpr float harmlessSeconds = 0.5f, nearBorder = 1.5f;
    anchorState = AnchorStates::RETRACT;
    for (Tween in(*timeRef, settings.retractionDuration); in; co_await in.Next()) {
        PayOut(1 - in.Part(), extension);
        for (std::size_t i = 0; i < chain.size(); ++i) {
            const Vec3 beside = anchorSegments[i]->Position() - hidingBorder->Position();
            if (std::abs(beside.y) <= nearBorder && (leftRetract ? beside.x >= 0 : beside.x <= 0)) chain[i]->color.a = 0;
        }
        // If pulling in takes 2 seconds, the anchor turns harmless after 1.5.
        if ((1 - in.Part()) * settings.retractionDuration <= harmlessSeconds) colliderHandler->DisableAllColliders(false);
    }
    HideChain();
}

Routine AnchorController::EndGlow() {
    anchorState = AnchorStates::GLOW_END;
    for (Tween fade(*timeRef, 1); fade; co_await fade.Next()) SetPrewarnAlpha(1 - fade.Part());
}

void AnchorController::PayOut(float part, float extension) {
    Vec3 pulled = anchorPullSegment->LocalPosition();
    pulled.y = engine::Lerp(anchorExtensionRest, extension, part);
    anchorPullSegment->SetLocalPosition(pulled);
    for (const Ref<SceneObject>& link : anchorSegments) {
        link->SetLocalPosition({0, engine::Lerp(anchorSegmentDistanceBase, anchorSegmentDistanceExtended, part), 0});
        link->SetLocalScale(engine::Lerp(1.0f, anchorExtensionScaleMax, part));
    }
}

void AnchorController::HideChain() {
    for (const auto& link : chain) link->color.a = 0;
}

void AnchorController::RetractAnchorNow() {
    // The chain isn't pulled in here: the anchor merely turns harmless, and Attack brings it home
    // at its usual pace. Called during the warning, this keeps the whole attack harmless. In
    // RETRACT nothing is needed, since that step switches the collider off itself.
    if (anchorState == AnchorStates::INACTIVE || anchorState == AnchorStates::RETRACT) return;
    colliderHandler->DisableAllColliders(false);
    allowCollision = false;
}

Routine AnchorController::DelayedShutdown() {
    constexpr float seconds = 0.666f;
    const float alpha = prewarnGlow->color.a;
    for (Tween fade(*timeRef, seconds); fade && prewarnGlow->color.a > 0; co_await fade.Next()) SetPrewarnAlpha(alpha * seconds * (1 - fade.Part()));
}

// Kills the pilot who touches the anchor. The damage is the pilot's health, rounded up so that no fraction of a point is left.
void AnchorController::CollisionDetected(Collider&, Collider& otherCollider) {
    const Ref<Wingman> victim = otherCollider.colliderHandler->colliderObject->rootUnit.As<Wingman>();
    if (!victim) return;
    dmgInfo.SetInfo(damageDealer.Get(), victim.Get(), "", false);
    victim->healthHandler->DealDamage(std::ceil(victim->healthHandler->hp), &dmgInfo, false);
}

// ---- the wreck's slack chain, which swings link by link

void AnchorController::SetupAnchorSegments() {
    segments.clear();
    for (const Ref<SceneObject>& link : anchorSegments) segments.emplace_back(link.Get(), LinkAngle(), settings.swingSpeed, swingLeft);
}

void AnchorController::ChangeSegmentSwingMode(bool endSwing) {
    for (AnchorSegment& link : segments) endSwing ? link.EndSwing() : link.StartSwing();
}

void AnchorController::ChangeSegmentDeltaAngle() {
    for (AnchorSegment& link : segments) link.SetDeltaAngle(LinkAngle());
}

bool AnchorController::UpdateAnchorSegmentSwing() {
    if (const auto moving = std::ranges::find(segments, false, &AnchorSegment::finished); moving != segments.end()) {
        moving->Update(timeRef->deltaTime);
        return false;
    }
    swingLeft = !swingLeft;
    for (AnchorSegment& link : segments) link.ChangeSwingDirection(swingLeft);
    return true;
}

bool AnchorController::UpdateAnchorSegmentEnd() {
    bool areStraight = true;
    // The &= has no short circuit, so all links move on in each frame, even after one has reported
    // that it isn't straight yet.
    for (AnchorSegment& link : segments) areStraight &= link.Update(timeRef->deltaTime);
    return areStraight;
}

} // namespace Vask
