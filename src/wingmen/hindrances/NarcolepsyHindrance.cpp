/*
 * Puts a pilot to sleep: the lead goes to another pilot, a NarcolepsyMotion takes over the flight,
 * and skills, dodging and firing are held back. What has to survive a death is noted in
 * `untilEnd`; the sound, the warning and the ban on firing are in `untilDeath`, and
 * OnRespawnWhileActive makes them again. DeActivate pays for the health that is left.
 */
#include "wingmen/hindrances/NarcolepsyHindrance.h"

#include "core/types/SoundFxLabel.h"
#include "engine/object/Fields.h"
#include "hud/player/NPCAircraftInfoHUD.h"
#include "save/statistics/ScoreCalculator.h"
#include "story/text/Language.h"
#include "weapons/guns/ShootingHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/hindrances/NarcolepsyMotion.h"

namespace Vask {

FIELDS(NarcolepsyHindrance, Hindrance)

void NarcolepsyHindrance::HindranceSpecificSetup(const Info& hindranceInfo) { settings = Take(hindranceInfo.hindranceNarcolepsy); }

void NarcolepsyHindrance::TriggerSfx() { PlayLoop(untilDeath, SoundFxLabel::HindranceNarcolepsy); }

void NarcolepsyHindrance::NegativeEffect() {
    Wingman& wingman = *affectedWingman;
    Hindrance::NegativeEffect();
    HandOnLead();
    const auto motion = std::make_shared<NarcolepsyMotion>(wingman, settings.baseExtent);
    narcolepsyMotion = motion.get();
    untilEnd.Fly(wingman, motion);
    untilEnd.Hold(wingman, Freedom::USE_SKILLS);
    untilEnd.Hold(wingman, Freedom::DODGE);
    if (wingman.wingmanHealthBar) wingman.wingmanHealthBar->ForceVisibility(true);
    untilEnd.OnUndo(wingman.wingmanHealthBar, [](NPCAircraftInfoHUD& bar) { bar.ForceVisibility(false); });
    untilEnd.MaximumHealth(wingman, 2);
    if (wingman.wingmanHealthBar) wingman.wingmanHealthBar->UpdateHealth();     // MaximumHealth leaves the bar as it is
    BeHelpless();
    didNotDie = true;
    // Read after MaximumHealth, so the reward compares with the health as that call left it: 150
    // left of 200 pays three quarters.
    initialHealth = wingman.GetCurrentHealth();
}

void NarcolepsyHindrance::BeHelpless() {
    untilDeath.Hold(*affectedWingman, Freedom::FIRE);
    ShowBlockedIconAtWingman(untilDeath);
    Warn(untilDeath, Language::Get("T_WARNING_DEFEND_FRIEND"), duration, 0.5f);
}

void NarcolepsyHindrance::OnKilledWhileActive() {
    Hindrance::OnKilledWhileActive();
    // Stays false after the respawn, so one death costs the reward until the next NegativeEffect.
    didNotDie = false;
}

void NarcolepsyHindrance::OnRespawnWhileActive() {
    // Called directly, because TriggerVisualEffect returns early while its flag is set.
    TriggerSfx();
    BeHelpless();
}

void NarcolepsyHindrance::DeActivate() {
    // Has to come before the base call, which clears `active` and takes back the change of health.
    if (active && didNotDie && initialHealth > 0) Reward(BonusScoreConditionType::HEALTH, affectedWingman->GetCurrentHealth(), initialHealth);
    Hindrance::DeActivate();
}

} // namespace Vask
