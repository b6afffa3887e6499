#pragma once

#include "frontend/screens/cloud/CloudSaveViews.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

struct SaveProfile;

/// The save of this device beside its copy in the cloud; either can replace the other, and what a download has replaced can
/// come back. What the service refuses ends in a popup, and that closes the screen. With keys or a pad X uploads, Y downloads,
/// A brings back, and A and B answer.
class CloudSaveScreenManager : public CanvasManager {
public:
    Ref<CloudSaveSlot> localSlot, remoteSlot;
    Ref<MenuClickButton> earlierButton;     // only where there is such a save
    Ref<SceneObject> loadingSpinner;
    Ref<CloudSavePopup> popup;

    // All ask first, and do nothing while a request runs.
    void GoBackToEarlier();
    void Upload();
    /// Afterwards the game begins again at its splash.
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
    /// True, with a popup, unless it is a success.
    bool HasFailed(CloudSave::Result result);
    void CloseAction();

    std::shared_ptr<SaveProfile> earlier;
    RoutineHandle request;
    MenuStack::Layer answering{this};           // the popup
};

} // namespace Vask
