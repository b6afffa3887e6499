#pragma once

#include "frontend/hub/PlayerInfo.h"
#include "frontend/widgets/CanvasManager.h"
#include "frontend/widgets/MenuMotions.h"
#include "frontend/widgets/MenuTypes.h"
#include "input/HeldInput.h"

namespace engine {
class Image;
class Sprite;
class Text;
struct PointerEvent;
}

namespace Vask {

/// An entry of the demo's menu, or a difficulty of its level.
class DemoMenuElement : public Component {
public:
    using ElementType = DemoElementType;

    static constexpr Vec3 UNSELECTED_SCALE{0.9f}, SELECTED_MIN_SCALE{1}, SELECTED_MAX_SCALE{1.1f};
    static constexpr float WOBBLE_SPEED = 0.75f;        // seconds to grow, and again to shrink

    ElementType elementType = ElementType::DEMO;
    bool changeSprite = false, changeColor = false;     // whether picture and colour change with the selection
    Ref<engine::Sprite> selectedSprite, unSelectedSprite;
    Color selectedColor, unSelectedColor;
    Ref<engine::Image> imageComponent;

    void Initialize(CanvasManager* owner);
    bool IsSelected() const { return isSelected; }
    void SetIsSelected(bool selected);
    void Press();

    void Tick() override;

private:
    void Select(bool selected);
    void OnClick(const engine::PointerEvent&);

    Ref<CanvasManager> menuManager;
    bool isSelected = false;
    Pulse wobble;
};

/// The demo's splash. The first pad on which A is pressed becomes the player's.
class DemoSplashManager : public CanvasManager {
public:
    PlayerInfo* playerInfo = nullptr;

    using CanvasManager::Initialize;
    void Initialize(PlayerInfo* slot, bool forceReinitialize, const MenuTagReference* tagReference);
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

private:
    bool update = false;
    float startTime = 0.75f;        // seconds for which the open splash still ignores presses
};

/// A row of entries, of which one is chosen with the stick or a click.
class DemoRowManager : public CanvasManager {
public:
    std::vector<Ref<DemoMenuElement>> elements;

    int currentSelected() const { return currentSelectedInternal; }
    /// An index beyond either end wraps around.
    void SetCurrentSelected(int index);
    /// Presses the entry if it is selected already, otherwise selects it.
    void Click(DemoMenuElement& element);

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;

protected:
    virtual bool TakesInput() const;
    bool ButtonDown(GamePadButton button, bool includeMouse = false) const;
    /// Moves the selection with the stick or the d-pad.
    void ReadRow();
    virtual void OnSelectionChanged() {}

private:
    void ShowSelection();

    int currentSelectedInternal = 0;
    HeldInput held;
};

/// The demo's menu: play its level, or see what the full game offers.
class DemoMenuManager : public DemoRowManager {
public:
    void DemoPressed();
    void StorePressed();

    void Tick() override;

protected:
    /// Unlike other rows, the menu takes no input while the player's pad is disconnected.
    bool TakesInput() const override;

private:
    void Leave(DemoMenuState state);
};

/// Where the player chooses the difficulty of the demo's level, and whether lives are unlimited.
class DemoDifficultyManager : public DemoRowManager {
public:
    std::vector<TextKey> descriptionMacros;     // one for each of `elements`
    Ref<engine::Text> descriptionText;
    Ref<engine::Image> checkBoxTick;
    std::vector<Ref<engine::Text>> liveTexts;   // one for each of `elements`
    Ref<SceneObject> checkBox;                  // switches unlimited lives

    bool infiniteLifes = false;

    void LifeModeChange(bool infinite);
    void DifficultyPressed(DemoElementType type);

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void Tick() override;

protected:
    void OnSelectionChanged() override;

private:
    void ToggleLives();
    void OnCheckBoxClick(const engine::PointerEvent&) { ToggleLives(); }

    bool levelStarted = false;
};

} // namespace Vask
