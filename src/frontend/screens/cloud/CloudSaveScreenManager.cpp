/*
 * Copies a save between the device and the cloud, and undoes a download. Opening the screen shows
 * the local save at once and starts a routine that asks for the account's status, refreshes the
 * cloud data and then fills both slots. Each copy is first confirmed in the popup, whose action
 * starts another routine. The routines share the one `request` handle, which marks the screen as
 * busy. A download or an undo ends by restarting the game, while an upload only fills the slots
 * again.
 */
#include "frontend/screens/cloud/CloudSaveScreenManager.h"

#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "flow/game/GlobalController.h"
#include "frontend/hub/MainMenuController.h"
#include "frontend/popups/YesNoButtons.h"
#include "frontend/widgets/MenuClickButton.h"
#include "frontend/widgets/MenuInput.h"
#include "save/cloud/CloudSaveUtil.h"
#include "save/profile/UserProfile.h"

#include <fmt/core.h>

namespace Vask {

FIELDS(CloudSaveScreenManager, CanvasManager, localSlot, remoteSlot, earlierButton, loadingSpinner, popup)

using CloudSave::AccountStatus;
using CloudSave::Result;
using CloudSave::ResultCode;

void CloudSaveScreenManager::TransitionIn(bool withMenuTags) {
    CanvasManager::TransitionIn(withMenuTags);
    for (const Ref<CloudSaveSlot>& slot : {localSlot, remoteSlot}) slot->button->Initialize(this);
    localSlot->Show(CloudSaveUtil::GenerateMetaSavegame(*MainMenuController::Profile()), false);
    // The cloud slot starts out empty, which also hides its download button. It stays so until
    // Gather() runs, so a failed refresh leaves nothing to download.
    remoteSlot->Show({}, true);
    earlierButton->Initialize({this, &CloudSaveScreenManager::GoBackToEarlier});
    earlier = UserProfile::ReadReplacedSave();
    earlier ? earlierButton->Show() : earlierButton->Hide();
    if (!request) request = Start(Open());
}

void CloudSaveScreenManager::TransitionOut(const Elements& ignoreElements) {
    CanvasManager::TransitionOut(ignoreElements);
    // Stopping the routine keeps a late answer from opening the popup on a closed screen. Hiding
    // the popup drops an open question without running either of its actions.
    if (request) request->Stop();
    popup->Hide();
}

void CloudSaveScreenManager::CloseAction() { MainMenuController::Instance()->CloseCurrentCanvas(true); }

void CloudSaveScreenManager::Tick() {
    CanvasManager::Tick();
    loadingSpinner->SetActive(bool(request));
    // Matched to the popup on each tick, so the layer follows however the popup was opened or
    // hidden. This comes before the early return below, so it also holds during transitions and
    // while input is blocked.
    popup->IsShown() ? answering.Open() : answering.Close();
    if (!IsUp() || IsInTransition() || InputBlocked()) return;
    using enum GamePadButton;
    // The popup takes input first. Otherwise A would both answer it and ask for the earlier save.
    // Y needs a visible download button, which an empty cloud slot does not have.
    if (popup->IsShown()) popup->buttons->Listen();
    else if (MenuInput::ButtonDown(kButtonX)) Upload();
    else if (MenuInput::ButtonDown(kButtonY) && remoteSlot->button->IsVisible) Download();
    else if (MenuInput::ButtonDown(kButtonA)) GoBackToEarlier();
}

// ---- requests

Routine CloudSaveScreenManager::Open() {
    Result result;
    AccountStatus status{};
    // The callback writes into locals of this coroutine, which are read only after the wait below
    // has ended.
    Routine askAccount = CloudSave::GetAccountStatus([&](Result answer, AccountStatus account) { std::tie(result, status) = std::tie(answer, account); });
    co_await std::move(askAccount);
    if (HasFailed(result)) co_return;
    if (status != AccountStatus::AVAILABLE) {
        const char* body = status == AccountStatus::NO_ACCOUNT ? "T_CLOUD_NOACCOUNTANDROID"
                           : status == AccountStatus::RESTRICTED ? "T_CLOUD_ACCOUNTRESTRICTED" : "T_CLOUD_UNKNOWNERROR";
        co_return popup->ShowError("T_CLOUD_ERRORHEADER", body, {}, {this, &CloudSaveScreenManager::CloseAction});
    }
    Routine refresh = CloudSave::Refresh([&](Result answer) { result = answer; });
    co_await std::move(refresh);
    // Only a successful refresh fills the slots, because Gather() reads what the service holds at
    // that moment.
    if (!HasFailed(result)) Gather();
}

void CloudSaveScreenManager::Gather() {
    localSlot->Show(CloudSaveUtil::GenerateMetaSavegame(*MainMenuController::Profile()), false);
    const bool exists = CloudSave::DataExists();
    remoteSlot->Show(exists ? CloudSave::GetMetaData() : CloudSave::MetaData(), !exists);
}

void CloudSaveScreenManager::Upload() {
    if (!IsBusy()) popup->ShowQuestion("T_CLOUD_CONFIRMATIONUPLOAD", {this, &CloudSaveScreenManager::StartUpload});
}

void CloudSaveScreenManager::Download() {
    if (!IsBusy()) popup->ShowQuestion("T_CLOUD_CONFIRMATIONDOWNLOAD", {this, &CloudSaveScreenManager::StartDownload});
}

void CloudSaveScreenManager::GoBackToEarlier() {
    // A calls this even when the button is hidden, so the null check is needed here too.
    if (!earlier || IsBusy()) return;
    // Copied into a string, because the summary it is found in is a temporary that ends with this
    // statement.
    const std::string playTime = *CloudSaveUtil::GenerateMetaSavegame(*earlier).Find(CloudSaveUtil::PLAYTIME);
    popup->ShowQuestion("T_CLOUD_CONFIRMATIONEARLIER", {this, &CloudSaveScreenManager::BringEarlierBack}, playTime);
}

void CloudSaveScreenManager::BringEarlierBack() {
    if (UserProfile::Instance()->BringReplacedSaveBack()) request = Start(StartAnew());
    else HasFailed({});
}

Routine CloudSaveScreenManager::SendSave() {
    const std::optional<std::string> save = UserProfile::Instance()->ReadSaveFile();
    if (!save) {
        engine::LogError("LocalSave is null");
        co_return popup->ShowError("T_CLOUD_ERRORHEADER", "T_CLOUD_NOSAVE", {}, {});
    }
    // The summary comes from the loaded profile and the data from the save file. Both must be set
    // before Save() is called.
    CloudSave::SetMetaData(CloudSaveUtil::GenerateMetaSavegame(*MainMenuController::Profile()));
    CloudSave::SetSaveData(*save);
    Result result;
    Routine send = CloudSave::Save([&](Result answer) { result = answer; });
    co_await std::move(send);
    // Shows the new cloud copy, and with it the download button if the slot was empty before.
    if (!HasFailed(result)) Gather();
}

Routine CloudSaveScreenManager::FetchSave() {
    if (!CloudSave::DataExists()) co_return engine::LogError("Remote Slot does not exists");
    const std::optional<std::string> save = CloudSave::GetSaveData();
    if (!save || !UserProfile::Instance()->ReplaceSaveFile(*save)) {
        HasFailed({});
        co_return;
    }
    // Awaited inside this routine, so `request` stays set and the screen stays busy until the
    // restart.
    co_await StartAnew();
}

// Restarts the game at its title, with the save that has just replaced the old one. Blocks input until then, because changes to
// the old profile are no longer saved.
Routine CloudSaveScreenManager::StartAnew() {
    const engine::Block input = MenuStack::HoldInput();
    GlobalController::Instance()->GoBackToSplash();
    // Never returns, because leaving the coroutine would destroy `input` and let the player act on
    // the old profile again.
    for (;;) co_await NextFrame();
}

bool CloudSaveScreenManager::HasFailed(Result result) {
    using enum CloudSave::ResultCode;
    // Codes without an entry here get the text for an unknown error.
    static constexpr std::pair<ResultCode, const char*> reasons[] = {
        {NOT_AUTHENTICATED, "T_CLOUD_NOTAUTHENTICATEDANDROID"}, {ACCOUNT_RESTRICTED, "T_CLOUD_ACCOUNTRESTRICTED"},
        {PERMISSION_FAILURE, "T_CLOUD_PERMISSIONFAILURE"},      {CONFLICT, "T_CLOUD_CONFLICT"},
        {QUOTA_EXCEEDED, "T_CLOUD_QUOTAEXCEEDED"},              {NETWORK_FAILURE, "T_CLOUD_NETWORKFAILURE"},
        {NETWORK_UNAVAILABLE, "T_CLOUD_NETWORKUNAVAILABLE"},    {SERVER_ERROR, "T_CLOUD_SERVERERROR"},
        {SERVICE_UNAVAILABLE, "T_CLOUD_SERVICEUNAVAILABLE"}};
    if (result.ResultCode == SUCCESS) return false;
    const auto reason = std::ranges::find(reasons, result.ResultCode, &std::pair<ResultCode, const char*>::first);
    // The cast makes negative codes readable: -1 shows as 0xFFFFFFFF, and 26 as 0x1A. The popup
    // gets no confirm action, so any answer to it runs CloseAction().
    popup->ShowError("T_CLOUD_ERRORHEADER", reason == std::end(reasons) ? "T_CLOUD_UNKNOWNERROR" : reason->second,
                     fmt::format("ERROR: 0x{:X}", std::uint32_t(result.NativeCode)), {this, &CloudSaveScreenManager::CloseAction});
    return true;
}

} // namespace Vask
