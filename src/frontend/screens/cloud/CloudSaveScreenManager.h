#pragma once

#include "frontend/screens/cloud/CloudSaveViews.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

struct SaveProfile;

/// The save of this device beside its copy in the cloud. Either can replace the other, and a save that a download has replaced
/// can be brought back. An error of the service shows in a popup, which then closes the screen. With keys or a pad, X uploads,
/// Y downloads, A brings the replaced save back, and A and B answer questions.
class CloudSaveScreenManager : public CanvasManager {
public:
    Ref<CloudSaveSlot> localSlot, remoteSlot;
    Ref<MenuClickButton> earlierButton;     // shown if there is a replaced save
    Ref<SceneObject> loadingSpinner;
    Ref<CloudSavePopup> popup;

    // These three functions ask the player first, and do nothing while a request runs.
    void GoBackToEarlier();
    void Upload();
    /// Afterwards the game begins again at its title.
    void Download();

    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;
    void Tick() override;

private:
    bool IsBusy() const { return request || popup->IsShown(); }
    Routine Open();
    Routine SendSave();
    Routine FetchSave();
    Routine StartAnew();
    void BringEarlierBack();
    void StartUpload() { request = Start(SendSave()); }
    void StartDownload() { request = Start(FetchSave()); }
    void Gather();
    /// Returns true, and shows the error, unless `result` is a success.
    bool HasFailed(CloudSave::Result result);
    void CloseAction();

    std::shared_ptr<SaveProfile> earlier;       // the replaced save, or null
    RoutineHandle request;
    MenuStack::Layer answering{this};           // open while the popup is, so that Back answers it and does not leave the screen
};

} // namespace Vask
