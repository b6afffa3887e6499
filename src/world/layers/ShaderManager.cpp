/*
 * Keeps an object's tints in colorList, in rising order of priority behind a default colour, and
 * paints the last one onto the sprites. Initialize has to run first: it adds the default, collects
 * the sprites and hooks UpdateMe to the aircraft's update or, without an aircraft, to the
 * UpdateManager. UpdateMe fades from currentColor towards the last tint and then counts down the
 * tints that end by themselves. The whole list shares colorLerpTimer, so adding or removing a tint
 * restarts it.
 */
#include "world/layers/ShaderManager.h"

#include "core/VaskUtil.h"
#include "core/time/VaskTime.h"
#include "core/update/UpdateManager.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Fields.h"
#include "units/aircraft/Aircraft.h"

#include <algorithm>
#include <climits>

namespace Vask {

FIELDS(ShaderManager, UpdateBaseMono)

static engine::Static<int> IDCounter = 1;       // no two objects have an action of the same id, and none has 0

static const int alphaShaderID = engine::ParameterId("_AlphaFactor");

const Color& ShaderManager::ColorAction::GetNextColor() {
    colorPointer = (colorPointer + 1) % colors.size();
    return GetCurrentColor();
}

void ShaderManager::Initialize(bool defaultVisible, const std::vector<std::string>& startExceptions) {
    const Color defaultColor = defaultVisible ? Color{1, 1, 1, 1} : Color{0, 0, 0, 0};
    colorList.clear();
    // INT_MIN keeps this entry first. Its useAlpha is true by default, so the search for an alpha
    // in ShowNextStep ends here at the latest.
    colorList.push_back({.priority = INT_MIN, .ID = -666, .colors = {defaultColor}});
    currentColor = defaultColor;
    colorLerpTimer = colorList.front().lerpTime;        // the first update shows the default colour without a fade

    spriteRenderers.clear();
    for (engine::SpriteRenderer* renderer : object->GetAllInChildren<engine::SpriteRenderer>(engine::WithInactive))
        spriteRenderers.push_back(renderer);
    exceptions.clear();
    AddException(startExceptions);

    if (parentAircraft) parentAircraft->DoOnUpdate.Remove(this, &ShaderManager::UpdateByAircraft);
    parentAircraft = object->Get<Aircraft>();
    if (parentAircraft) parentAircraft->DoOnUpdate.Add(this, &ShaderManager::UpdateByAircraft);
    else if (!isUpdating) UpdateManager::RegisterWhenAvaliable(this, UpdateType::UPDATE, UpdateCategory::System, true);
}

void ShaderManager::OnTeardown() {
    if (parentAircraft) parentAircraft->DoOnUpdate.Remove(this, &ShaderManager::UpdateByAircraft);
    else if (Ref updates = UpdateManager::Instance()) updates->StopUpdating(updateListNode);
}

int ShaderManager::AddColorAction(int priority, float lerpTime, bool useAlpha, float saturation, float removeTime, bool alwaysAdd,
                                  bool overwriteColorAlpha, std::vector<Color> colors) {
    if (colors.empty() || (!alwaysAdd && colorList.size() > 1)) return Refused;
    // Goes behind tints of equal priority, so the newest of them shows. With priorities 10, 20, 20
    // in the list, another 20 goes last and another 10 goes before the first 20.
    const auto place = std::ranges::upper_bound(colorList, priority, {}, &ColorAction::priority);
    const int id = IDCounter++;
    colorList.insert(place, {.priority = priority,
                             .ID = id,
                             .colors = std::move(colors),
                             .lerpTime = lerpTime,
                             .useAlpha = useAlpha,
                             .overwriteAlpha = overwriteColorAlpha,
                             .saturation = saturation,
                             .removeTime = removeTime > 0 ? removeTime : -1});
    colorLerpTimer = 0;
    return id;
}

bool ShaderManager::RemoveColorAction(int id) {
    if (id == Refused) return true;
    const auto found = std::ranges::find(colorList, id, &ColorAction::ID);
    if (found == colorList.end() || found == colorList.begin()) return false;
    colorList.erase(found);
    colorLerpTimer = 0;
    return true;
}

// Only sets the countdown. RemoveExpired does the removing, for a time of 0 in the next UpdateMe.
// A countdown that already runs is not replaced, and the call returns false.
bool ShaderManager::RemoveColorAction(int id, float removeTime) {
    if (id == Refused) return true;
    const auto found = std::ranges::find(colorList, id, &ColorAction::ID);
    if (found == colorList.end() || found == colorList.begin() || found->removeTime >= 0) return false;
    found->removeTime = std::max(0.0f, removeTime);
    return true;
}

void ShaderManager::ResetShaderManager() {
    if (colorList.empty()) return;
    colorList.resize(1);
    colorLerpTimer = 0;
    currentPriority = colorList.front().priority;
    // Painted directly, so the old tint does not fade out, and with true so that the shader's
    // alpha factor goes back as well.
    Paint(colorList.front().GetCurrentColor(), true);
}

void ShaderManager::AddException(const std::vector<std::string>& names) {
    for (const Ref<engine::SpriteRenderer>& renderer : spriteRenderers) {
        if (!renderer) continue;
        SceneObject* owner = renderer->object;
        if (owner->tag == "KeepMaterial" || std::ranges::find(names, owner->name.Text()) != names.end())
            VaskUtil::AddUnique(exceptions, Ref(owner));
    }
}

void ShaderManager::AddException(const std::vector<SceneObject*>& objects) {
    for (SceneObject* added : objects) VaskUtil::AddUnique(exceptions, Ref(added));
}

void ShaderManager::RemoveRenderers(const SceneObject* childTransform) {
    std::erase_if(spriteRenderers, [&](const Ref<engine::SpriteRenderer>& renderer) {
        return !renderer || (renderer->object->IsActive() && renderer->object->IsChildOf(*childTransform));
    });
}

void ShaderManager::UpdateMe() {
    if (colorList.empty()) return;
    const float step = VaskTime::gameplayAndFX.deltaTime;
    ColorAction& action = colorList.back();
    currentPriority = action.priority;
    if (step > 0 || action.lerpTime <= 0) ShowNextStep(action, step);
    // Comes after ShowNextStep because `action` refers into colorList, and erasing an entry may
    // invalidate it. A tint is therefore still shown in the step in which its time runs out.
    RemoveExpired(step);
}

// Fades on from the colour that is shown, so that a fade may begin in the middle of another.
void ShaderManager::ShowNextStep(ColorAction& action, float step) {
    // A tint without an alpha takes the alpha of the tint with the next lower priority that has one, and not that of the tint
    // that was shown before.
    const auto hasAlpha = [](const ColorAction& each) { return each.useAlpha || each.overwriteAlpha; };
    const ColorAction& opacity = *std::find_if(colorList.rbegin(), colorList.rend(), hasAlpha);
    Color color = action.GetCurrentColor().WithAlpha(opacity.GetCurrentColor().a);
    if (colorLerpTimer <= action.lerpTime) {
        colorLerpTimer += step;
        // Paint moves currentColor along, so the factor applies to the distance still left. With a
        // lerpTime of 0.5 and steps of 0.1 it is 0.2 and then 0.4, which leaves 0.8 and then 0.48
        // of the way.
        if (action.lerpTime > 0) color = engine::Lerp(currentColor, color, colorLerpTimer / action.lerpTime);
    } else if (action.colors.size() > 1) {
        // `color` still holds the colour just reached, so this step paints it once more, and the
        // next update starts towards the new one.
        action.GetNextColor();
        colorLerpTimer = 0;
    } else {
        // A single colour that has been reached is not painted again until colorLerpTimer
        // restarts.
        return;
    }
    Paint(color, opacity.useAlpha);
}

void ShaderManager::Paint(const Color& color, bool showsAlpha) {
    currentColor = color;
    for (const Ref<engine::SpriteRenderer>& renderer : spriteRenderers) {
        if (!renderer || std::ranges::find(exceptions, Ref(renderer->object)) != exceptions.end()) continue;
        renderer->color = color;
        if (showsAlpha) renderer->parameters.Set(alphaShaderID, color.a);
    }
}

void ShaderManager::RemoveExpired(float step) {
    // Runs backwards, so that an erased entry shifts only entries already visited, and stops at
    // index 1 to spare the default.
    for (std::size_t i = colorList.size(); i-- > 1;) {
        ColorAction& action = colorList[i];
        if (action.removeTime < 0) continue;
        // Stops at 0 because a negative time means no end: 0.05 seconds less a step of 0.1 would
        // otherwise keep the tint for good.
        action.removeTime = std::max(0.0f, action.removeTime - step);
        if (action.removeTime == 0) RemoveColorAction(action.ID);
    }
}

} // namespace Vask
