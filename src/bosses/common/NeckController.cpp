/*
 * Runs a neck of links through two separate animations. ChangeNeck grows it or blows it up link by
 * link, and SnapAttack slides its anchor in or out; unless a change is instant, they only prepare
 * it, and Tick carries it out in later frames. Blowing up switches renderers off, while pulling in
 * sets their alpha to 0, so undoing one does not undo the other.
 */
#include "bosses/common/NeckController.h"

#include "audio/Sounds.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/draw/SpriteRenderer.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "world/effects/EffectsPool.h"

namespace Vask {

FIELDS(NeckController, Component, neckElements, head, neckElementAnchor, hidingBorder)

static constexpr float neckStepDuration = 0.025f, neckPullDuration = 1;     // seconds

void NeckController::OnCreate() {
    constexpr float pullDepth = 2;
    pushOutLocalPosition = neckElementAnchor->LocalPosition();
    pullInLocalPosition = pushOutLocalPosition - neckElementAnchor->Forward() * pullDepth;
    for (const Ref<SceneObject>& link : neckElements) {
        neckElementsNativeScale.push_back(link->LocalScale());
        // Adds an entry even for a link without a picture, so that one index fits all three lists.
        neckRenderers.emplace_back(link->Get<engine::SpriteRenderer>());
    }
}

bool NeckController::ChangeNeck(bool extend, bool instant) {
    const NeckState goal = extend ? NeckState::EXTENDED : NeckState::RETRACTED;
    if (state == goal) return false;
    state = instant ? goal : extend ? NeckState::EXTENDING : NeckState::RETRACTING;
    adjustmentTimer = 0;
    adjustingSegmentPointer = extend ? 0 : int(neckElements.size()) - 1;
    if (state == NeckState::RETRACTING) {
        TriggerExplosion(adjustingSegmentPointer - 1);
        return true;
    }
    // Growing starts from scale 0 with the renderers on again, because an earlier blow-up has
    // switched them off.
    for (std::size_t i = 0; i < neckElements.size(); ++i) {
        neckElements[i]->SetLocalScale(state == NeckState::EXTENDED ? neckElementsNativeScale[i] : Vec3(0));
        if (extend && neckRenderers[i]) neckRenderers[i]->SetEnabled(true);
    }
    return true;
}

void NeckController::Tick() {
    if (VaskTime::isPaused || state == NeckState::RETRACTED || state == NeckState::EXTENDED) return;
    adjustmentTimer += VaskTime::gameplayAndFX.deltaTime;
    if (state == NeckState::EXTENDING) GrowElement();
    else if (state == NeckState::RETRACTING) RemoveElements();
    else MoveAnchor();
}

void NeckController::GrowElement() {
    const auto index = std::size_t(adjustingSegmentPointer);
    const Ref<SceneObject>& link = neckElements[index];
    // Blends from the present scale rather than from 0, so the growth speeds up: with frames of
    // 0.01 seconds, the factors 0.4 and 0.8 leave 60 and then 12 percent of the way.
    link->SetLocalScale(engine::Lerp(link->LocalScale(), neckElementsNativeScale[index], adjustmentTimer / neckStepDuration));
    if (adjustmentTimer < neckStepDuration) return;
    Sounds::Play(SoundFxLabel::BossHydraVortex, {.source = link});
    adjustmentTimer = 0;
    if (++adjustingSegmentPointer < int(neckElements.size())) return;
    // Set before the event is raised, so that a listener can already call SnapAttack.
    state = NeckState::EXTENDED;
    onExtended();
}

// Hides the next two links every `neckStepDuration`, beginning at the head.
void NeckController::RemoveElements() {
    if (adjustmentTimer < neckStepDuration) return;
    adjustmentTimer = 0;
    int& next = adjustingSegmentPointer;
    // Five links go as 4 and 3, then 2 and 1, then 0. The blasts come a step ahead: at 3 from
    // ChangeNeck, then at 1, then at 0, where TriggerExplosion raises -1 to 0.
    for (int count = 0; count < 2 && next >= 0; ++count, --next)
        if (const auto& picture = neckRenderers[std::size_t(next)]) picture->SetEnabled(false);
    if (next < 0) {
        state = NeckState::RETRACTED;
        return onRetracted();
    }
    // There is no blast if the next link is already transparent, as after pulling the neck in.
    if (const auto& picture = neckRenderers[std::size_t(next)]; picture && picture->color.a > 0) TriggerExplosion(next - 1);
}

void NeckController::TriggerExplosion(int element) const {
    constexpr float scatter = 0.1f;
    Ref blast = EffectsPool::Instance()->Get(FXPoolDict::AircraftExplosionBasicSmall, WingmanManager::Instance()->leader.Get(), RelativeHeight::STAY,
                                             neckElements[std::size_t(std::max(element, 0))].Get(), true, RelativeHeight::OVER);
    if (blast) blast->effectObject->SetPosition(blast->effectObject->Position() + Vec3(engine::Random::Play().Float(-scatter, scatter), 0, 0));
}

// ---- pulling the neck in, and pushing it out

bool NeckController::SnapAttack(bool start) {
    if (state != NeckState::EXTENDED) {
        engine::LogInfo("Snap AttackTiming wrong");
        return false;
    }
    adjustmentTimer = 0;
    startingLocalPosition = neckElementAnchor->LocalPosition();
    state = start ? NeckState::PUSH_OUT : NeckState::PULL_IN;
    return true;
}

void NeckController::MoveAnchor() {
    const bool comesOut = state == NeckState::PUSH_OUT;
    const Vec3 goal = comesOut ? pushOutLocalPosition : pullInLocalPosition;
    neckElementAnchor->SetLocalPosition(engine::Lerp(startingLocalPosition, goal, adjustmentTimer / neckPullDuration));
    AdjustVisibility(comesOut);
    // Both moves end in EXTENDED, because SnapAttack accepts no other state. The state therefore
    // does not tell whether the neck is in or out.
    if (adjustmentTimer >= neckPullDuration) state = NeckState::EXTENDED;
}

void NeckController::SetNeckElementAnchor(bool pulledIn) { neckElementAnchor->SetLocalPosition(pulledIn ? pullInLocalPosition : pushOutLocalPosition); }

float NeckController::AboveBorder(std::size_t element) const { return neckElements[element]->LocalPosition().y - hidingBorder->LocalPosition().y; }

void NeckController::AdjustVisibility(bool show) {
    if (!show) return SetVisibilityForAllElements(false);
    // Shows a hidden link only once it is above the border. A link exactly on the border is left
    // as it is, here and when hiding.
    for (std::size_t i = 0; i < neckElements.size(); ++i)
        if (neckRenderers[i] && neckRenderers[i]->color.a <= 0 && AboveBorder(i) > 0) neckRenderers[i]->color.a = 1;
}

void NeckController::SetVisibilityForAllElements(bool show) {
    for (std::size_t i = 0; i < neckElements.size(); ++i)
        if (neckRenderers[i] && neckRenderers[i]->color.a > 0 && AboveBorder(i) < 0) neckRenderers[i]->color.a = show ? 1 : 0;
}

} // namespace Vask
