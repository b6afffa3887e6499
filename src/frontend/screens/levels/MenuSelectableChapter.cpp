/*
 * Shows a chapter's tab as locked, selected or unselected, and reports clicks with the chapter's
 * index. ShowSigns derives the picture from m_Unlocked and m_IsSelected, so it must run after
 * either changes.
 */
#include "frontend/screens/levels/MenuSelectableChapter.h"

#include "core/time/Waits.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/widgets/MenuBurst.h"
#include "frontend/widgets/MenuMotions.h"

namespace Vask {

FIELDS(MenuSelectableChapter, MenuSelectable, m_UnlockFX, m_SelectedNumber, m_UnselectedNumber, m_Lock)

void MenuSelectableChapter::Initialize(bool unlocked, LevelScreenManager* screen) {
    Initialize();
    ResetBigHead();
    m_Unlocked = unlocked;
    m_ScreenManager = screen;
    ChangeFrameColor(WhiteIf(false), false);
    ShowSigns();
}

void MenuSelectableChapter::RegisterClickEvent(const engine::Callback<void(int)>& action) {
    auto* trigger = object->GetOrAdd<engine::EventTrigger>();
    // Without this, registering again would add a second handler and run the action twice per
    // click.
    trigger->Clear();
    trigger->Add(engine::PointerEventKind::Click, this, &MenuSelectableChapter::OnClick);
    clickAction = action;
}

void MenuSelectableChapter::OnSelect(bool value) {
    MenuSelectable::OnSelect(value);
    ShowSigns();
}

void MenuSelectableChapter::Deselect() {
    if (m_IsSelected) OnSelect(false);
}

void MenuSelectableChapter::ShowSigns() {
    // Exactly one of the three signs is active, and a locked tab shows the lock even if it is
    // selected.
    m_Lock->object->SetActive(!m_Unlocked);
    m_SelectedNumber->object->SetActive(m_Unlocked && m_IsSelected);
    m_UnselectedNumber->object->SetActive(m_Unlocked && !m_IsSelected);
}

Routine MenuSelectableChapter::UnlockAnimation() {
    constexpr Vec3 edgeOn{0, 1, 1};
    const LevelScreenManager& screen = *m_ScreenManager;
    m_UnlockFX->Play();
    co_await WaitInMenu(screen.m_TagScaleDelay);
    co_await Resize(object, Vec3(1), edgeOn, screen.m_TagScaleDownDuration);
    // The tab has no width at this moment, so the lock turns into the number unseen.
    m_Unlocked = true;
    ShowSigns();
    co_await WaitInMenu(screen.m_TagScaleUpDelay);
    co_await Resize(object, edgeOn, Vec3(1), screen.m_TagScaleUpDuration);
}

} // namespace Vask
