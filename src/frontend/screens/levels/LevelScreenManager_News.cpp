/*
 * Finds what is new in the campaign and plays it on the level screen as a chain of routines.
 * CollectNews scans the save entries and leaves pointers to them in the shared news record, and
 * PlayAnimations works through it: medal, island, level, chapter, then the change of selection.
 * The news has to be collected before the level buttons are initialized, because a button's
 * Initialize clears newUnlocked. ShowNewLevel and ShowNewMedal take their entry out of news and
 * clear its flag in the save data. EndAnimations cuts the chain short when the screen closes.
 */
#include "frontend/screens/levels/LevelScreenManager.h"

#include "audio/MainMenuSoundHandler.h"
#include "core/time/Waits.h"
#include "engine/ui/CanvasGroup.h"
#include "flow/game/GlobalController.h"
#include "flow/loading/GlobalFadeOverlay.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/screens/levels/MenuLevelButton.h"
#include "frontend/screens/levels/MenuLevelSelector.h"
#include "frontend/screens/levels/MenuSelectableChapter.h"
#include "frontend/widgets/MenuBurst.h"
#include "save/profile/UserProfile.h"
#include "save/profile/UserProfileController.h"

namespace Vask {

// If several levels are new, only the last one in the campaign gets an animation. The same goes for medals.
void LevelScreenManager::CollectNews() {
    news = {};
    const CampaignFaction side = MainMenuController::Instance()->ChosenCampaign();
    CampaignSaveData* campaign = UserProfile::Instance()->GetCampaignSaveData(side);
    // News has been emptied above, so a campaign without save data has none.
    if (!campaign) return;
    Ref profiles = UserProfileController::Instance();
    for (LevelSaveData& level : campaign->levelSaveData) {
        // The prolog and the outro never count as news, so their flags are dropped before they can
        // replace a real entry.
        if (level.levelIdentity == profiles->GetPrologLevelID(side) || level.levelIdentity == profiles->GetOutroID(side)) {
            level.newUnlocked = level.difficultyChanged = false;
            continue;
        }
        if (level.levelChapter == 1 && level.levelEpisode == 1) level.SetUnlocked(true);
        if (level.newUnlocked) {
            news.newest = &level;
            level.isUnlocked = true;
            if (news.unlocked) news.unlocked->newUnlocked = false;
            // The first level of a later chapter is announced by its chapter's tab, not by its own
            // button. If 1-4 and 2-1 are both new, 1-4 is noted first, then 2-1 clears its flag,
            // resets news.unlocked to null and sets news.chapter to 2. With newUnlocked false, the
            // button of 2-1 is drawn open at once.
            const bool opensChapter = level.levelEpisode == 1 && level.levelChapter != 1;
            news.unlocked = opensChapter ? nullptr : &level;
            level.newUnlocked = !opensChapter;
            if (opensChapter && level.levelChapter <= int(m_Chapter.size())) news.chapter = level.levelChapter;
        }
        if (level.difficultyChanged && level.curHighestDifficulty != GameDifficulty::NONE) {
            if (news.medal) news.medal->difficultyChanged = false;
            news.medal = &level;
        }
    }
    // On a second run no level is new, because all are open already. Then a new medal leads on to the next level, if that has a lower one.
    if (news.newest || !news.medal) return;
    const LevelSaveData* next = UserProfile::Instance()->GetLevelSaveData(news.medal->levelIdentity, 1);
    // With a HARD medal on 1-2 and a NORMAL one on 1-3, newest becomes 1-3. If the next level is
    // locked or has an equal medal, newest stays null and the selection does not move.
    if (next && next->isUnlocked && next->curHighestDifficulty < news.medal->curHighestDifficulty) news.newest = next;
}

MenuLevelButton* LevelScreenManager::ButtonOf(const LevelSaveData* level) const {
    // Compares addresses, not level numbers, so the level must be the very save entry that the
    // button was initialized with.
    for (const Ref<MenuLevelButton>& button : m_CurrentLevelButton)
        if (button->SaveData() == level) return button.Get();
    return nullptr;
}

Routine LevelScreenManager::PlayAnimations(float delayBeforeAnimation) {
    // Has to be read before the animations, because ShowNewLevel empties news.unlocked. It is null
    // if a level or a chapter is going to be animated, since these steps move the selection
    // themselves.
    const LevelSaveData* afterMedal = news.unlocked || news.chapter > 0 ? nullptr : news.newest;
    co_await WaitInMenu(delayBeforeAnimation);
    while (GlobalController::Instance()->globalFadeOverlay->IsFadedIn(true)) co_await NextFrame();

    // If the same level is newly unlocked and has a new medal, it is unlocked first.
    if (news.unlocked == news.medal) co_await ShowNewLevel();
    co_await ShowNewMedal();
    co_await WaitInMenu(0.3f);
    ShowIslandIfFound();
    // Does nothing if the level was shown before the medal, because that call has already emptied
    // news.unlocked.
    co_await ShowNewLevel();
    co_await WaitInMenu(0.5f);
    if (news.chapter > 0) co_await UnlockChapter(news.chapter);
    if (afterMedal) Choose(*afterMedal);

    news = {};
    // Saving comes after the flags are cleared. Saved with the flags still set, the same news
    // would be collected again.
    UserProfile::Instance()->SaveProfileData(0);
    HandOverToPlayer();
}

// There is no animation for a level whose chapter is not on the screen.
Routine LevelScreenManager::ShowNewLevel() {
    // The entry is taken out and its flag cleared even if no button is found, so a level that is
    // not on the screen does not stay new.
    LevelSaveData* level = std::exchange(news.unlocked, nullptr);
    if (level) level->newUnlocked = false;
    const Ref<MenuLevelButton> button = ButtonOf(level);
    if (!button) co_return;
    MainMenuSoundHandler::PlayUnlockLevel();
    co_await button->UnlockAnimation();
    m_LevelSelector->SetLevelButton(button.Get(), false);
}

Routine LevelScreenManager::ShowNewMedal() {
    LevelSaveData* level = std::exchange(news.medal, nullptr);
    if (level) level->difficultyChanged = false;
    const Ref<MenuLevelButton> button = ButtonOf(level);
    if (!button) co_return;
    MainMenuSoundHandler::PlayUnlockMedal();
    co_await button->MedalAnimation();
}

void LevelScreenManager::Choose(const LevelSaveData& level) {
    // Levels and chapters count from 1, the indices from 0: level 2-3 gives episode index 2 and
    // chapter index 1.
    CurSelectedEpisodeIdx() = level.levelEpisode - 1;
    if (MenuLevelButton* button = ButtonOf(&level)) m_LevelSelector->SetLevelButton(button, false);
    else ShowChapter(level.levelChapter - 1, true, 1);
}

void LevelScreenManager::ShowIslandIfFound() const {
    Ref hub = MainMenuController::Instance();
    if (hub->ChosenCampaign() != CampaignFaction::ALLIES || hub->m_IslandIsVisible) return;
    const LevelSaveData* island = UserProfileController::Instance()->GetLevelSaveData(1, 5, CampaignFaction::ALLIES);
    if (island && island->isUnlocked && !island->newUnlocked) hub->ToggleSecretIsland(true, false);
}

// The chapter counts from 1 and must have a tab, which CollectNews checks against the size of
// m_Chapter.
Routine LevelScreenManager::UnlockChapter(int chapter) {
    MainMenuSoundHandler::PlayUnlockChapter();
    m_LevelSelector->SetVisibility(false);
    for (const Ref<MenuSelectableChapter>& tab : m_Chapter) tab->Deselect();
    // Shrinking and caption run alongside this routine, and their handles are kept so that
    // EndAnimations can stop them. The shrinking must be over before GrowRow starts, or both would
    // set the scale of the same row.
    shrinking = Start(ShrinkRow());
    m_ChapterCompleteFX->Play();
    caption = Start(FadeInText());
    co_await WaitInMenu(m_ChapterUnlockDelay);

    co_await m_Chapter[std::size_t(chapter - 1)]->UnlockAnimation();
    CurSelectedEpisodeIdx() = 0;
    ShowChapter(chapter - 1, false, 0);
    MainMenuSoundHandler::PlayButtonConfirm();
    co_await WaitInMenu(m_NewLevelFxDelay);
    co_await GrowRow();
}

Routine LevelScreenManager::ShrinkRow() {
    // The fades are started on the buttons, not on this screen, so the row can begin to shrink
    // while they still run.
    for (const Ref<MenuLevelButton>& button : m_CurrentLevelButton) button->Start(button->FadeOutMedal(m_MedalFadeOutDuration));
    co_await WaitInMenu(m_ScaleDownDelay);
    co_await ScaleRow(1, 0, m_ScaleDownDuration);
}

Routine LevelScreenManager::GrowRow() {
    // The row first grows to m_OverScaleFaktor and then settles at 1. The labels appear at the
    // turning point.
    co_await ScaleRow(0, m_OverScaleFaktor, m_ScaleUpDuration);
    for (const Ref<MenuLevelButton>& button : m_CurrentLevelButton) {
        button->m_NewLevelFX->Play();
        button->ResetLableVisibility();
    }
    co_await ScaleRow(m_OverScaleFaktor, 1, m_OverscaleDuration);
    co_await WaitInMenu(0.1f);
}

Routine LevelScreenManager::ScaleRow(float from, float to, float seconds) {
    // The row is read anew in each frame, so buttons that replace others during the change are
    // scaled too.
    for (Tween change = Tween::InMenu(seconds); change; co_await change.Next())
        for (const Ref<MenuLevelButton>& button : m_CurrentLevelButton) button->object->SetLocalScale(engine::Lerp(from, to, change.Part()));
}

Routine LevelScreenManager::FadeInText() {
    for (Tween fade = Tween::InMenu(m_TextFadeDuration); fade; co_await fade.Next()) m_ChapterCompleteText->alpha = fade.Part();
    co_await WaitInMenu(m_TextDisplayTime);
    for (Tween fade = Tween::InMenu(m_TextFadeOutDuration); fade; co_await fade.Next()) m_ChapterCompleteText->alpha = 1 - fade.Part();
}

// Called when the screen closes, which can happen during the animations. They need not be completed, because tabs and buttons
// are set up anew when the screen opens.
void LevelScreenManager::EndAnimations() {
    // The stopped routine may not have reached the island yet. If the island is visible already,
    // the call does nothing.
    if (animations) ShowIslandIfFound();
    // PlayAnimations clears news at its end, so newest is still set here only if the news was not
    // played to the end.
    if (news.newest) CurSelectedChapter() = CurSelectedEpisodeIdx() = -1;       // the map opens there the next time
    for (const RoutineHandle& routine : {animations, shrinking, caption}) Stop(routine);
    // A stopped caption would otherwise keep the alpha it had at that moment.
    m_ChapterCompleteText->alpha = 0;
}

} // namespace Vask
