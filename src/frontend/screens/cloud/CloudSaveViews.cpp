/*
 * Shows a save's metadata as text and bars, and asks or reports through a popup. A slot passes the
 * same metadata to its two campaign views, which look up their own side's keys and turn the text
 * into numbers. Metadata can come from another device, so values are checked before they are
 * shown. Questions and errors both go through one private Show(), which stores the actions that
 * Answer() later picks from.
 */
#include "frontend/screens/cloud/CloudSaveViews.h"

#include "audio/MainMenuSoundHandler.h"
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "frontend/popups/YesNoButtons.h"
#include "frontend/widgets/ClickButton.h"
#include "frontend/widgets/MenuClickButton.h"
#include "save/cloud/CloudSaveUtil.h"
#include "story/text/Language.h"

#include <charconv>

namespace Vask {

FIELDS(CloudCampaign, Component, faction, levelText, upgradeCoinCount, easyMedalCount, normalMedalCount, goldMedalCount, xperienceBar)
FIELDS(CloudSaveSlot, Component, summary, playTimeText, emptyText, allyCampaign, axisCampaign, button)
FIELDS(CloudSavePopup, Component, headerText, bodyText, buttons)

template<class Number>
static Number NumberOfSide(const CloudSave::MetaData& metadata, CampaignFaction side, std::string_view word) {
    const std::string key = CloudSaveUtil::GetFactionKey(side, word);
    // A missing key becomes an empty text, which fails to parse below and so is logged and shown
    // as 0.
    std::string text = metadata.Contains(key) ? *metadata.Find(key) : "";
    // from_chars ignores the locale and knows only the point, so "0,5" has to become "0.5" first.
    std::ranges::replace(text, ',', '.');       // some devices write decimal commas
    Number number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "12a" stops at the letter and is refused, as is "1.5" when
    // an int is wanted. The last check is for floats, since from_chars also accepts "inf" and
    // "nan".
    if (error == std::errc() && end == text.data() + text.size() && std::isfinite(double(number))) return number;
    engine::LogError("MetaSavegame Corrupted in Key: ", key);
    return 0;
}

void CloudCampaign::SetData(const CloudSave::MetaData& metadata) {
    using namespace CloudSaveUtil;
    xperienceBar->fillAmount = NumberOfSide<float>(metadata, faction, LEVEL_PERCENTAGE);
    // The first pair is spelled out to give the list its type, which the braced entries then take.
    for (const auto& [label, word] : {std::pair(levelText, LEVEL), {upgradeCoinCount, UPGRADE_COINS}, {easyMedalCount, EASY_MEDALS},
                                      {normalMedalCount, NORMAL_MEDALS}, {goldMedalCount, GOLD_MEDALS}})
        label->text = std::to_string(NumberOfSide<int>(metadata, faction, word));
}

void CloudSaveSlot::Show(const CloudSave::MetaData& metadata, bool empty) {
    summary->SetActive(!empty);
    if (emptyText) emptyText->object->SetActive(empty);
    // The old values stay in the hidden summary. The screen also reads the button's visibility to
    // decide whether a download is possible.
    if (empty) return button->Hide();
    button->Show();
    const std::string* time = metadata.Find(CloudSaveUtil::PLAYTIME);
    // Takes only eight characters that are digits or colons, such as "12:34:56". A missing time or
    // "1:02:03", with seven characters, shows as zero.
    playTimeText->text = time && time->size() == 8 && time->find_first_not_of("0123456789:") == time->npos ? *time : "00:00:00";
    allyCampaign->SetData(metadata);
    axisCampaign->SetData(metadata);
}

// ---- the popup

void CloudSavePopup::ShowQuestion(std::string_view body, const Action& ok, std::string_view detail) {
    Show({}, engine::ToText(Language::Get(body), detail.empty() ? "" : "\n", detail), ok, {});
}

void CloudSavePopup::ShowError(std::string_view header, std::string_view body, std::string_view errorCode, const Action& cancel) {
    Show(Language::Get(header), engine::ToText(Language::Get(body), errorCode.empty() ? "" : "\n", errorCode), {}, cancel);
}

void CloudSavePopup::Show(std::string header, std::string body, const Action& ok, const Action& cancel) {
    object->SetActive(true);
    // Questions have no header, so its parent object is hidden with it. This must be tested before
    // the text is moved away in the next line.
    headerText->object->Parent()->SetActive(!header.empty());
    headerText->text = std::move(header);
    bodyText->text = std::move(body);
    okAction = ok;
    cancelAction = cancel;
    // Without a confirm action only the other answer is left, which is how an error differs from a
    // question.
    buttons->m_ConfirmButton->object->SetActive(bool(ok));
    // The popup is shown many times, and a second registration would run the action twice for one
    // answer.
    buttons->OnAnswer.AddUnique(this, &CloudSavePopup::Answer);
    buttons->Show();
    MainMenuSoundHandler::PlayMenuPopup();
}

void CloudSavePopup::Hide() { object->SetActive(false); }

// The popup hides first, because the action may show it again.
void CloudSavePopup::Answer(bool yes) {
    // This is a copy, because an action that shows the popup again overwrites both members while
    // it runs. A yes without a confirm action counts as cancel.
    const Action action = yes && okAction ? okAction : cancelAction;
    Hide();
    action();
}

} // namespace Vask
