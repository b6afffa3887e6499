#include "hud/labels/DisplayInfoLabel.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/object/Fields.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/GraphicEffects.h"
#include "engine/ui/Text.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/labels/BitmapFontLabel.h"

namespace Vask {

FIELDS(DisplayInfoLabel, UpdateBaseMono, textLabel, bitmapLabel)

static constexpr float transition = 0.25f;                  // seconds in which it grows, and in which it fades
static constexpr float bitmapFontSize = 50;                 // of a number font at its own size

void DisplayInfoLabel::SetPoolItem(EffectPoolItem* item) {
    poolItem = item;
    group = object->GetOrAdd<engine::CanvasGroup>();
    UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, false);
    object->SetActive(false);
}

void DisplayInfoLabel::SetupLabel(const Words& words, Vec3 objectPosition) {
    Ref game = GameController::Instance();
    const Ref<SceneObject> canvas = game && game->hudManager ? game->hudManager->labelHUDCanvasTransform : nullptr;
    if (!canvas) return BackToPool();
    VaskUtil::SetParent(object, canvas.Get());
    object->SetAsFirstSibling();                            // later ones lie below those that are read already
    object->SetPosition(Vec3(Vec2(VaskUtil::WorldToScreenPoint(objectPosition)), 0));
    object->SetLocalScale(0);
    labelPos = object->LocalPosition();
    moveUpDistance = words.movingDistance;
    showDuration = std::max(words.showTime, transition);
    showTimer = 0;
    isGrowing = true;
    group->alpha = 1;
    Show(words);
    object->SetActive(true);
}

void DisplayInfoLabel::Show(const Words& words) {
    if (bitmapLabel) {
        bitmapLabel->labelSize = words.labelSize / bitmapFontSize;
        bitmapLabel->ChangeLabelColors(words.color, words.outlineColor, true);
        bitmapLabel->SetLabel(words.text);
    }
    if (!textLabel) return;
    textLabel->text = words.text;
    textLabel->fontSize = words.labelSize;
    textLabel->color = words.color;
    if (auto* outline = textLabel->object->Get<engine::Outline>()) outline->effectColor = words.outlineColor;
}

void DisplayInfoLabel::UpdateMe() {
    if (isGrowing) object->SetLocalScale(std::min(showTimer / transition, 1.0f));       // then others may scale it
    isGrowing = showTimer < transition;
    const float rising = showTimer - transition;
    object->SetLocalPosition(labelPos + Vec3(0, moveUpDistance * std::clamp(rising / showDuration, 0.0f, 1.0f), 0));
    group->alpha = std::clamp(1 - (rising - showDuration) / transition, 0.0f, 1.0f);
    if (rising >= showDuration + transition) return BackToPool();
    showTimer += VaskTime::gameUITimeInfo.deltaTime;
}

void DisplayInfoLabel::BackToPool() {
    object->SetActive(false);
    if (Ref pool = EffectsPool::Instance()) pool->BackToPool(poolItem, false);
}

} // namespace Vask
