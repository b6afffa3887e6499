/*
 * Draws one level of the map from its save entry and animates the change when it is unlocked or
 * gets a new medal. Initialize must come first, because sprites, timings and the input check are
 * all taken from the screen it stores. It draws the level as it was before the news, and the
 * animations swap the picture or medal while it is small. A click goes to the selector, which
 * either moves here or calls StartLevel a frame later.
 */
#include "frontend/screens/levels/MenuLevelButton.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/base/Text.h"
#include "engine/object/Fields.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/screens/levels/LevelScreenManager.h"
#include "frontend/screens/levels/MenuLevelSelector.h"
#include "frontend/widgets/MenuBurst.h"
#include "frontend/widgets/MenuMotions.h"
#include "save/profile/SaveProfile.h"

namespace Vask {

FIELDS(MenuLevelButton, Component, m_LevelLabel, m_LevelPreview, m_Medal, m_LevelUnlockFX, m_NewLevelFX, m_NewMedalFX)

void MenuLevelButton::OnCreate() { object->GetOrAdd<engine::EventTrigger>()->Add(engine::PointerEventKind::Click, this, &MenuLevelButton::OnClick); }

void MenuLevelButton::Initialize(const LevelSummary& level, LevelSaveData& saved, LevelScreenManager* screen, bool lableVisible) {
    // An animation left over from the previous level would go on changing the scale and sprites of
    // the new one.
    StopAll();
    m_ScreenManager = screen;
    m_AbstractLevel = level;
    // Only a pointer is kept, so the save entry must outlive its use here. LevelScreenManager
    // finds the button by this address.
    m_LevelSaveData = &saved;
    m_LevelLabel->text = engine::ToText(level.ChapterNumber, "-", level.LevelNumber);
    m_LevelLabel->color = WhiteIf(lableVisible);
    ShowPicture(saved.isUnlocked && !saved.newUnlocked);
    ShowMedal(saved.difficultyChanged ? saved.oldDifficulty : saved.curHighestDifficulty);
    for (const Ref<engine::Image>& image : {m_LevelPreview, m_Medal}) image->object->SetLocalScale(1);
    // Cleared only after the picture is drawn, so the next Initialize shows the level open. The
    // pending animation does not depend on the flag, since the screen holds its own pointer to the
    // level.
    saved.newUnlocked = false;
}

void MenuLevelButton::ShowPicture(bool isOpen) {
    // A level without an icon gets the dummy sprite, but a locked one shows the lock sprite in
    // either case.
    const Ref<engine::Sprite> own = m_AbstractLevel.MenuIcon ? m_AbstractLevel.MenuIcon : m_ScreenManager->m_DummySprite;
    m_LevelPreview->sprite = isOpen ? own : m_ScreenManager->m_LockedLevelSprite;
}

void MenuLevelButton::ShowMedal(GameDifficulty difficulty) {
    const LevelScreenManager& screen = *m_ScreenManager;
    // NONE also ends up with the easy medal's sprite, but the colour below makes it invisible.
    m_Medal->sprite = difficulty == GameDifficulty::HARD ? screen.m_HardMedal : difficulty == GameDifficulty::NORMAL ? screen.m_NormalMedal : screen.m_EasyMedal;
    m_Medal->color = WhiteIf(difficulty != GameDifficulty::NONE);
}

void MenuLevelButton::ResetLableVisibility() { m_LevelLabel->color = WhiteIf(true); }

void MenuLevelButton::OnClick(const engine::PointerEvent&) {
    if (!m_ScreenManager->TakesInput()) return;
    // Raised for both clicks, the one that selects and the one that starts.
    OnLevelButtonClicked(m_AbstractLevel.LevelNumber);
    MenuLevelSelector& selector = *m_ScreenManager->Selector();
    if (selector.CurSelectedButton() == this) selector.StartSelectedLevel();
    else selector.MoveTo(this);
}

bool MenuLevelButton::StartLevel() {
    if (m_LevelSaveData->isUnlocked) {
        MainMenuSoundHandler::PlayMenuSelect(1);
        m_ScreenManager->StartLevel(m_AbstractLevel.DatabaseID);
        return true;
    }
    // Further tries during the movement do not start a second one, but the sound plays each time.
    if (!m_InputAnimation) m_InputAnimation = Start(Pop(object, m_ScreenManager->m_InputAnimationScale, m_ScreenManager->m_InputAnimationTime));
    MainMenuSoundHandler::PlayUnlockSkillDeny();
    return false;
}

Routine MenuLevelButton::UnlockAnimation() {
    constexpr float smallest = 0.1f;
    const LevelScreenManager& screen = *m_ScreenManager;
    const Ref<SceneObject> picture = m_LevelPreview->object;
    m_LevelUnlockFX->Play();
    co_await WaitInMenu(screen.m_LevelScalingStartTime);
    co_await Resize(picture, Vec3(1), Vec3(smallest), screen.m_LevelScaleDownDuration);
    // The picture changes at a tenth of its size, where the swap is hardly seen. Then it grows
    // past its normal size and settles at 1.
    ShowPicture(true);
    co_await Resize(picture, Vec3(smallest), Vec3(screen.m_LevelMaxScaleFactor), screen.m_LevelOverScaleDuration);
    co_await Resize(picture, Vec3(screen.m_LevelMaxScaleFactor), Vec3(1), screen.m_LevelNormalScaleDuration);
}

Routine MenuLevelButton::MedalAnimation() {
    const LevelScreenManager& screen = *m_ScreenManager;
    const Ref<SceneObject> medal = m_Medal->object;
    // Without an old medal there is nothing to shrink, and the scale is set to 0 directly.
    if (m_LevelSaveData->oldDifficulty != GameDifficulty::NONE) co_await Resize(medal, Vec3(1), Vec3(0), screen.m_MedalChangeDuration);
    medal->SetLocalScale(0);
    ShowMedal(m_LevelSaveData->curHighestDifficulty);
    co_await WaitInMenu(screen.m_MedalDelayBetween);
    // Not awaited, so the burst's delay runs while the medal grows.
    Start(StartMedalFX(screen.m_MedalFXStartDelay));
    co_await Resize(medal, Vec3(0), Vec3(screen.m_MedalMaxScaleFactor), screen.m_MedalOverScaleDuration);
    co_await Resize(medal, Vec3(screen.m_MedalMaxScaleFactor), Vec3(1), screen.m_MedalNormScaleDuration);
}

Routine MenuLevelButton::StartMedalFX(float startDelay) {
    co_await WaitInMenu(startDelay);
    m_NewMedalFX->Play();
}

Routine MenuLevelButton::FadeOutMedal(float duration) {
    co_await Resize(m_Medal->object, Vec3(1), Vec3(1, 0, 1), duration);
    // From here the colour hides the medal, so the scale can go back to 1 for the next one.
    m_Medal->color = WhiteIf(false);
    m_Medal->object->SetLocalScale(1);
}

} // namespace Vask
