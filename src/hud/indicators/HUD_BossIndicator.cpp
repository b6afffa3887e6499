/*
 * Draws the health of a boss either as one bar, read from the boss itself, or as several bars,
 * each the sum of its own health handlers. SetupMultiBar builds the several bars from three
 * templates and keeps them in a list. ShowBars chooses the mode and sets the flag by which Tick
 * decides what to fill.
 */
#include "hud/indicators/HUD_BossIndicator.h"

#include "bosses/common/Boss.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "units/health/HealthHandler.h"

#include <algorithm>

namespace Vask {

using engine::Image;
using engine::RectTransform;

FIELDS(HUD_BossIndicator, Component, missionProgressBar, singleBossBar, multiBossBar, multiBarTemplateLeft, multiBarTemplateRight,
       multiBarTemplateCenter)

namespace {

void Switch(const Ref<RectTransform>& rectangle, bool isOn) {
    if (rectangle) rectangle->object->SetActive(isOn);
}

// Searches inactive children too, because a template may be switched off when its bar is set up.
// The result may be null, and callers then leave that picture out.
Image* ImageOf(const RectTransform& bar, const char* name) {
    const SceneObject* child = bar.object->FindInChildren(name, engine::WithInactive);
    return child ? child->Get<Image>() : nullptr;
}

} // namespace

void HUD_BossIndicator::Initialize(Boss* boss) {
    bossRef = boss;
    UseSingleBar();
}

void HUD_BossIndicator::ShowBars(bool single, bool multiple) {
    Switch(singleBossBar, single);
    Switch(multiBossBar, multiple);
    useMultiBar = multiple;
    if (!multiple) return;
    // Templates also serve as bars, so callers must switch the wanted ones on again after this.
    // Copies are not touched here.
    for (const Ref<RectTransform>& bar : {multiBarTemplateLeft, multiBarTemplateRight, multiBarTemplateCenter}) Switch(bar, false);
}

void HUD_BossIndicator::UseSingleBar() { ShowBars(true, false); }

void HUD_BossIndicator::UseMultiBars() {
    ShowBars(false, true);
    for (const MultipleBossBar& bar : multiBars) Switch(bar.rectTransform, true);
}

void HUD_BossIndicator::UseSpecificMultiBars(const std::vector<std::string>& barIdentities) {
    std::vector<bool> wereOn;
    // This has to be read before ShowBars, which switches the templates off and with them the
    // first bar of each. A bar without a rectangle still gets an entry, so that the indexes match
    // those of multiBars.
    for (const MultipleBossBar& bar : multiBars) wereOn.push_back(bar.rectTransform && bar.rectTransform->object->IsActiveSelf());
    ShowBars(true, true);
    // With bars "A" and "B" and the list {"B"}, A goes off and B on. With an empty list, each bar
    // gets back the state recorded above.
    for (std::size_t i = 0; i < multiBars.size(); ++i)
        Switch(multiBars[i].rectTransform, barIdentities.empty() ? wereOn[i] : std::ranges::count(barIdentities, multiBars[i].barIdentity) > 0);
}

void HUD_BossIndicator::SetupMultiBar(MultiBarOrientation barOrientation, engine::Sprite* barIcon, std::string barIdentity,
                                      std::vector<Ref<HealthHandler>> referenceHealthHandlers) {
    const Ref<RectTransform> source = barOrientation == MultiBarOrientation::LEFT    ? multiBarTemplateLeft
                                      : barOrientation == MultiBarOrientation::RIGHT ? multiBarTemplateRight
                                                                                     : multiBarTemplateCenter;
    // Without a template for this side, no bar is added.
    if (!source) return;
    MultipleBossBar bar;
    bar.templateBar = bar.rectTransform = source;
    bar.barIdentity = std::move(barIdentity);
    bar.referenceHealthHandlers = std::move(referenceHealthHandlers);
    // The first bar of a template is the template itself, and later ones are copies. The search
    // therefore compares templateBar, which is the same for both kinds, and not rectTransform.
    if (std::ranges::find(multiBars, source, &MultipleBossBar::templateBar) != multiBars.end()) {
        SceneObject* copy = engine::Instantiate(source->object, multiBossBar->object);
        bar.rectTransform = &RectTransform::Of(*copy);
        // The copy hangs below multiBossBar, so scale and position are set again from the
        // template.
        copy->SetLocalScale(source->object->LocalScale());
        bar.rectTransform->SetAnchoredPosition3D(source->AnchoredPosition3D());
    }
    bar.progressBar = ImageOf(*bar.rectTransform, "Bar_Foreground");
    bar.multiBarIcon = ImageOf(*bar.rectTransform, "Bar_Icon");
    // A copy may come from a template that Tick has already partly emptied, so each new bar starts
    // full.
    if (bar.progressBar) bar.progressBar->fillAmount = 1;
    if (bar.multiBarIcon) bar.multiBarIcon->sprite = barIcon;
    multiBars.push_back(std::move(bar));
}

void HUD_BossIndicator::SetBossHealthIndicator(float percent) {
    if (missionProgressBar) missionProgressBar->fillAmount = percent;
}

void HUD_BossIndicator::SetBossHealthIndicator(Image& progressBar, const std::vector<Ref<HealthHandler>>& healthHandlers) {
    float health = 0, maximum = 0;
    for (const Ref<HealthHandler>& handler : healthHandlers) {
        // A null handler is left out of both sums. 30 of 100 and 50 of 100 give 80 / 200 = 0.4,
        // but if the second is null, the bar shows 0.3.
        if (!handler) continue;
        health += handler->hp;
        maximum += handler->currentMaxHp;
    }
    progressBar.fillAmount = maximum > 0 ? health / maximum : 0;
}

void HUD_BossIndicator::Tick() {
    if (!useMultiBar) {
        // Without a boss the maximum is 0. That empties the bar, and also keeps the next line from
        // using the null reference.
        const float maximum = bossRef ? bossRef->maxHealth : 0;
        return SetBossHealthIndicator(maximum > 0 ? bossRef->currentHealth() / maximum : 0);
    }
    // Bars that are switched off are not updated. They get their present value in the first tick
    // after they are switched on.
    for (const MultipleBossBar& bar : multiBars)
        if (bar.progressBar && bar.rectTransform && bar.rectTransform->object->IsActiveSelf())
            SetBossHealthIndicator(*bar.progressBar, bar.referenceHealthHandlers);
}

} // namespace Vask
