#pragma once

#include "frontend/screens/cloud/CloudSaveViews.h"
#include "frontend/widgets/CanvasManager.h"

namespace Vask {

/// The save of this device beside its copy in the cloud; either can replace the other. Every failure ends in a popup, and
/// that closes the screen. With keys or a pad X uploads, Y downloads, and A and B answer.
class CloudSaveScreenManager : public CanvasManager {
public:
    Ref<CloudSaveSlot> localSlot, remoteSlot;
    Ref<SceneObject> loadingSpinner;
    Ref<CloudSavePopup> popup;

    // Both ask first, and do nothing while a request runs.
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
    void StartUpload() { request = Start(SendSave()); }
    void StartDownload() { request = Start(FetchSave()); }
    void Gather();
    /// True, with a popup, unless it is a success.
    bool HasFailed(CloudSave::Result result);
    void CloseAction();

    RoutineHandle request;
    MenuStack::Layer answering{this};           // the popup
};

} // namespace Vask
