#pragma once

#include "content/platform/INativeMessageReceiver.h"
#include "engine/object/Routine.h"

#include <functional>

namespace Vask {

/// Has the platform check the expansion files: data files that are delivered beside the game.
class ExpansionFileManager final : public INativeMessageReceiver {
public:
    using CheckExpansionFilesFinishedHandler = std::function<void()>;

    static ExpansionFileManager& Instance();

    /// Tells the platform which files this build needs. Only the first call does anything.
    void Init();
    /// Starts a check, and calls `handler` when it has ended. Does nothing while another check runs.
    void CheckExpansionFiles(CheckExpansionFilesFinishedHandler handler);
    /// Runs a check and waits for its end. Its result is not reported. If another check runs already, this never ends.
    engine::Routine CheckExpansionFiles();

    void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                 const NativeArguments& messageArguments, std::string_view binaryData) override;

private:
    int receiverIdentifier = -1;        // -1 until Init
    CheckExpansionFilesFinishedHandler currentHandler;
};

} // namespace Vask
