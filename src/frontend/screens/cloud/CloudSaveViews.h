#pragma once

#include "core/types/ComponentTypes.h"
#include "core/types/CoreTypes.h"
#include "save/cloud/CloudSave.h"

namespace engine {
class Image;
class Text;
}

namespace Vask {

class MenuClickButton;
class YesNoButtons;

/// The progress that a save has in one campaign.
class CloudCampaign : public Component {
public:
    CampaignFaction faction = CampaignFaction::ALLIES;
    Ref<engine::Text> levelText, upgradeCoinCount, easyMedalCount, normalMedalCount, goldMedalCount;
    Ref<engine::Image> xperienceBar;

    /// Logs values that are missing or not numbers, and shows them as 0.
    void SetData(const CloudSave::MetaData& metadata);
};

/// The summary of one of the two saves, with the button that copies it over the other.
class CloudSaveSlot : public Component {
public:
    Ref<SceneObject> summary;
    Ref<engine::Text> playTimeText;
    Ref<engine::Text> emptyText;        // null for this device's save
    Ref<CloudCampaign> allyCampaign, axisCampaign;
    Ref<MenuClickButton> button;

    void Show(const CloudSave::MetaData& metadata, bool empty);
};

/// A question with two answers, or an error with one.
class CloudSavePopup : public Component {
public:
    using Action = engine::Callback<void()>;

    Ref<engine::Text> headerText, bodyText;
    Ref<YesNoButtons> buttons;

    // `header` and `body` are text keys. The popup hides after any answer.
    void ShowQuestion(std::string_view body, const Action& ok, std::string_view detail = {});
    void ShowError(std::string_view header, std::string_view body, std::string_view errorCode, const Action& cancel);
    void Hide();
    bool IsShown() const { return object->IsActiveSelf(); }

private:
    void Show(std::string header, std::string body, const Action& ok, const Action& cancel);
    void Answer(bool yes);

    Action okAction, cancelAction;
};

} // namespace Vask
