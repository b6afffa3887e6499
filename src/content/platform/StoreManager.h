#pragma once

#include "content/AsyncOp.h"
#include "content/platform/INativeMessageReceiver.h"
#include "content/platform/NativeLibrary.h"
#include "content/platform/UserManager.h"
#include "core/types/ContentTypes.h"
#include "engine/object/Event.h"

#include <functional>

namespace Vask {

/// The platform's store: tells which DLCs are installed, and loads them. It has no pages, so OpenStore only logs how to install
/// DLCs. The store knows each DLC by an identifier. The versions of GetDlcInstallState and GetDlcDataPath that take a DLC value
/// also find the DLCs that came with the game.
class StoreManager final : public INativeMessageReceiver {
public:
    enum class OpenStoreMode : std::int32_t { DLC_LIST, DLC, GAME, OTHER_GAME };
    struct OpenStoreOptions {
        OpenStoreMode mode = OpenStoreMode::DLC_LIST;
        std::optional<std::string> dlcIdentifier;
        std::optional<std::string> userIdentifier;
    };
    using DlcCallback = std::function<void(const std::string& dlcIdentifier, bool success)>;

    static StoreManager& Instance();
    static const std::string& DlcToIdentifier(DLC dlc) { return engine::NameOf(dlc); }

    engine::Event<bool> InitFinished;
    using DlcEvent = engine::Event<const std::string&, bool>;       // the DLC's identifier, and true for success
    DlcEvent DlcLoaded;
    DlcEvent DlcUnloaded;
    engine::Event<bool> StoreClosed;

    /// Starts the store through RuntimeSettings::Platform, which adds its own settings.
    std::shared_ptr<AsyncOp<bool>> InitAsync();
    /// Every call starts the store anew.
    void Init(const BackendData& backendData);

    DlcInstallState GetDlcInstallState(const std::string& dlcIdentifier) const;
    DlcLoadState GetDlcLoadState(const std::string& dlcIdentifier) const;
    float GetDlcDownloadProgress(const std::string& dlcIdentifier) const;
    std::int64_t GetDlcDownloadSize(const std::string& dlcIdentifier) const;        // bytes
    std::string GetDlcDataPath(const std::string& dlcIdentifier) const;
    void LoadDlc(const std::string& dlcIdentifier);
    void UnloadDlc(const std::string& dlcIdentifier);
    void OpenStore(const OpenStoreOptions& options);

    DlcInstallState GetDlcInstallState(DLC dlc, DLCInstallationType installationType) const;
    /// For ANY, returns nothing if the DLC is not installed. The other types always give a path, which may be empty.
    std::optional<std::string> GetDlcDataPath(DLC dlc, DLCInstallationType installationType) const;
    float GetDlcDownloadProgess(DLC dlc) const { return GetDlcDownloadProgress(DlcToIdentifier(dlc)); }
    std::int64_t GetDlcDownloadSize(DLC dlc) const { return GetDlcDownloadSize(DlcToIdentifier(dlc)); }
    void LoadDlc(DLC dlc) { LoadDlc(DlcToIdentifier(dlc)); }
    void UnloadDlc(DLC dlc) { UnloadDlc(DlcToIdentifier(dlc)); }
    engine::Routine LoadDlcAsync(DLC dlc, DlcCallback callback = {});
    engine::Routine UnloadDlcAsync(DLC dlc, DlcCallback callback = {});
    void OpenStoreDlcList(const UserManager::Profile& user);
    void OpenStoreGame(const UserManager::Profile& user);
    void OpenStoreDlc(DLC dlc, const UserManager::Profile& user);

    void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                 const NativeArguments& messageArguments, std::string_view binaryData) override;

private:
    engine::Routine Await(DlcEvent* event, NativeFunction<void(const char*)> ask, std::string dlcIdentifier,
                          DlcCallback callback);

    int messageReceiverId = 0;
};

} // namespace Vask
