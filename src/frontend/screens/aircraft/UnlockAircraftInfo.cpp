/*
 * Fills a popup from one aircraft's database record: the record's teaser sprite, text key and boss
 * identity go to the display element, which turns them into a picture and a localized hint.
 * Initialize subscribes to the hub's input event, so the hub must exist by then. After that, the
 * back button depends on both the popup's state and the input device: FadeIn and each change of
 * device update it, and FadeOut hides it.
 */
#include "frontend/screens/aircraft/UnlockAircraftInfo.h"

#include "database/DatabaseLoadingHelper.h"
#include "database/pilots/CharacterData.h"
#include "engine/draw/Sprite.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/widgets/ClickButton.h"
#include "input/InputMaster.h"
#include "story/text/Language.h"
#include "story/text/TextAdjustmentManager.h"

namespace Vask {

FIELDS(AircraftPreviewDisplayElement, Component, m_RenderTexture, m_TeaserImage, m_UnlockHintText)
FIELDS(UnlockAircraftInfo, ConfirmPopup, m_Display, m_ClickButtonBack, m_TextHighlightColor)

static std::string NameOfPerson(CharacterIdentity identity) {
    // An identity without a database entry gives an empty name, so the hint is still written, only
    // without a name in it.
    const CharacterData* person = DatabaseLoadingHelper::Instance()->GetCharacterData(identity);
    return person ? Language::Get(person->characterNameMakroString) : "";
}

static std::string NameOfBoss(CharacterIdentity boss) {
    using enum CharacterIdentity;
    // Either twin's identity gives both names in the same order, so the hint reads alike whichever
    // of the two the record holds.
    const bool isTwin = boss == BOSS_AXIS_TWINS_ONE || boss == BOSS_AXIS_TWINS_TWO;
    return isTwin ? NameOfPerson(BOSS_AXIS_TWINS_ONE) + " & " + NameOfPerson(BOSS_AXIS_TWINS_TWO) : NameOfPerson(boss);
}

void AircraftPreviewDisplayElement::SetTeaserImage(engine::Sprite* teaser, std::string_view unlockMakro, CharacterIdentity bossIdentity) {
    m_TeaserImage->sprite = teaser;
    TextAdjustmentManager::Write(*m_UnlockHintText.Get(), Language::GetStringWithParams(unlockMakro, {{"DROPBOSS", NameOfBoss(bossIdentity)}}), true);
}

void AircraftPreviewDisplayElement::ShowTeaser(bool showTeaser) {
    m_TeaserImage->object->SetActive(showTeaser);
    if (m_RenderTexture) m_RenderTexture->object->SetActive(!showTeaser);
}

void UnlockAircraftInfo::Initialize() {
    if (IsInitialized()) return;
    ConfirmPopup::Initialize();
    disableTouchOut = true;
    SetGamePadButton(GamePadButton::kButtonB);
    m_ClickButtonBack->Initialize({this, &UnlockAircraftInfo::ClickFadeOut}, m_TextHighlightColor);
    m_ClickButtonBack->Hide();
    MainMenuController::Instance()->LastInputChanged.Add(this, &UnlockAircraftInfo::OnLastInputChanged);
}

void UnlockAircraftInfo::FillWithInfo(const DatabaseOrganizer::AbstractAircraftData& abstractData) {
    m_Display->SetTeaserImage(abstractData.AircraftMenuIconTeaser.Get(), abstractData.AircraftUnlockMakro, abstractData.AircraftUnlockBossIdentity);
    m_Display->ShowTeaser(true);
}

bool UnlockAircraftInfo::FadeIn(bool skipDelay, bool skipShownCheck, float duration) {
    if (!ConfirmPopup::FadeIn(skipDelay, skipShownCheck, duration)) return false;
    // The event reports only later changes, so the device already in use is applied here.
    OnLastInputChanged(InputMaster::LastInputType());
    return true;
}

bool UnlockAircraftInfo::FadeOut(bool skipDelay, bool force) {
    if (!ConfirmPopup::FadeOut(skipDelay, force)) return false;
    m_ClickButtonBack->Hide();
    return true;
}

void UnlockAircraftInfo::OnLastInputChanged(InputType newInputType) {
    // A change of device while the popup is hidden must not bring up its button; the next FadeIn
    // applies the current device.
    if (IsShown()) m_ClickButtonBack->EnableClickButton(newInputType == InputType::KEYBOARD, true);
}

} // namespace Vask
