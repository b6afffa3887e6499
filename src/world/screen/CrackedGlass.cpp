/*
 * Grows and shrinks crack widgets on the screen as the total health of the players changes.
 * OnCreate collects the widgets, and InitializeGlassCrackSystem works out how much health one
 * crack stands for and listens to every player's healing and damage. UpdateCracks then only
 * decides which cracks should show and starts their animation, while Tick moves the animations and
 * the alpha of the whole glass along in UI time.
 */
#include "world/screen/CrackedGlass.h"

#include "audio/Sounds.h"
#include "core/constants/UI.h"
#include "core/time/VaskTime.h"
#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"

#include <algorithm>

namespace Vask {

FIELDS(CrackedGlass, Component, glassCrackObjects, glassCrackHoleObjects, startingRange)

static constexpr float crackingSeconds = GameConstants::UI::CRACK_ANIMATION_TIME;

void CrackedGlass::OnCreate() {
    myCanvasGroup = object->GetOrAdd<engine::CanvasGroup>();
    // Takes cracks and holes in turn, so both kinds are spread over the health range. Three cracks
    // and one hole give crack, hole, crack, crack.
    for (std::size_t i = 0; i < std::max(glassCrackObjects.size(), glassCrackHoleObjects.size()); ++i) {
        if (i < glassCrackObjects.size()) AddCrack(*glassCrackObjects[i], false);
        if (i < glassCrackHoleObjects.size()) AddCrack(*glassCrackHoleObjects[i], true);
    }
}

void CrackedGlass::AddCrack(SceneObject& widget, bool isHole) {
    engine::RectTransform& rectangle = engine::RectTransform::Of(widget);
    // The full size has to be read before Draw(0) shrinks the widget to nothing.
    glassCracks.push_back({&rectangle, widget.Get<engine::CanvasGroup>(), rectangle.SizeDelta(), isHole});
    glassCracks.back().Draw(0);
}

void CrackedGlass::InitializeGlassCrackSystem(const std::vector<PlayerAircraft*>& aircrafts) {
    ForgetPlayers();
    float playersMaxHealthTotal = 0;
    for (PlayerAircraft* aircraft : aircrafts) {
        playerAircrafts.push_back(aircraft);
        playersMaxHealthTotal += aircraft->healthHandler->currentMaxHp;
        aircraft->healthHandler->OnHealUnit.Add(this, &CrackedGlass::UpdateCracks);
        aircraft->healthHandler->OnDamagedUnit.Add(this, &CrackedGlass::UpdateCracks);
    }
    // Two players with 100 health each, a startingRange of 0.75 and 10 cracks give 200 * 0.75 / 10
    // = 15 health per crack.
    crackStep = playersMaxHealthTotal * startingRange / float(std::max<std::size_t>(glassCracks.size(), 1));
    clearsWhenUnseen = true;
    if (myCanvasGroup) myCanvasGroup->alpha = 1;
}

void CrackedGlass::OnTeardown() { ForgetPlayers(); }

void CrackedGlass::ForgetPlayers() {
    for (const Ref<PlayerAircraft>& aircraft : std::exchange(playerAircrafts, {})) {
        if (!aircraft || !aircraft->healthHandler) continue;
        aircraft->healthHandler->OnHealUnit.Remove(this, &CrackedGlass::UpdateCracks);
        aircraft->healthHandler->OnDamagedUnit.Remove(this, &CrackedGlass::UpdateCracks);
    }
}

float CrackedGlass::GetCurrentPlayersHealthTotal() const {
    float total = 0;
    // An aircraft that is gone adds nothing, but crackStep still includes its maximum, so the
    // glass cracks further.
    for (const Ref<PlayerAircraft>& aircraft : playerAircrafts)
        if (aircraft) total += aircraft->GetCurrentHealth();
    return total;
}

void CrackedGlass::UpdateCracks() {
    if (playerAircrafts.empty()) return;
    const float health = GetCurrentPlayersHealthTotal();
    // With a crackStep of 15 and 10 cracks, 150 health gives 10 - 1 = 9, so only the last crack
    // shows. Below 30 health the result is 0 or less, and all of them show.
    const int firstShown = engine::Truncate(health / crackStep) - 1;
    bool hasCracked = false;
    for (int i = 0; GlassCrack& crack : glassCracks) {
        const bool isShown = i++ >= firstShown;
        if (isShown == crack.currentlyShown) continue;
        crack.currentlyShown = isShown;
        // Starts from the present size, so a crack that is healed while still growing shrinks from
        // there without a jump.
        crack.grownBefore = crack.grown;
        crack.secondsLeft = crackingSeconds;
        hasCracked |= isShown;
    }
    if (hasCracked && health > 0) Sounds::Play(SoundFxLabel::GlassCracks);
}

void CrackedGlass::ResetCracks(bool instant) {
    if (!instant) SetGlassCrackSystemAlpha(0);
    clearsWhenUnseen = true;
}

void CrackedGlass::SetGlassCrackSystemAlpha(float newAlpha) {
    updateAlpha = true;
    oldAlphaValue = GetCanvasAlpha();
    newAlphaValue = newAlpha;
    alphaTimer = 0;
}

float CrackedGlass::GetCanvasAlpha() const { return myCanvasGroup ? myCanvasGroup->alpha : 0; }

void CrackedGlass::Tick() {
    const float step = VaskTime::gameUITimeInfo.deltaTime;
    for (GlassCrack& crack : glassCracks) crack.Update(step);

    // The comparison with exactly 0 works because the last step of a fade assigns newAlphaValue
    // itself. The cracks are cleared before alpha returns to 1, so they do not flash up.
    if (clearsWhenUnseen && myCanvasGroup->alpha == 0) {
        for (GlassCrack& crack : glassCracks) {
            crack.currentlyShown = false;
            crack.secondsLeft = 0;
            crack.Draw(0);
        }
        clearsWhenUnseen = updateAlpha = false;     // ends the fade-out, which would set alpha back to 0
        myCanvasGroup->alpha = 1;
    }
    if (!updateAlpha) return;
    updateAlpha = alphaTimer < 1;
    myCanvasGroup->alpha = updateAlpha ? engine::Lerp(oldAlphaValue, newAlphaValue, alphaTimer) : newAlphaValue;
    alphaTimer += step;
}

void CrackedGlass::GlassCrack::Update(float step) {
    if (secondsLeft <= 0) return;
    secondsLeft = isHole ? 0 : secondsLeft - step;
    // The weight of the old size falls from 1 to 0 as time runs out. Halfway, a crack growing from
    // 0.4 is at 0.7. A hole has no time left at once and jumps to its end.
    Draw(engine::Lerp(currentlyShown ? 1.0f : 0.0f, grownBefore, secondsLeft / crackingSeconds));
}

void CrackedGlass::GlassCrack::Draw(float newGrown) {
    grown = newGrown;
    crackTransform->SetSizeDelta(crackMaxSize * grown);
    if (crackCanvasGroup) crackCanvasGroup->alpha = grown;
}

} // namespace Vask
