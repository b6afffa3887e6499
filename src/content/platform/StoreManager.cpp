/*
 * Forwards store requests to functions of the platform library, which are looked up by name, and
 * turns the library's messages back into events. Init registers this object as a receiver, hands
 * over the settings and starts the store; replies then come in through OnNativeMessageReceived.
 * The coroutines for loading and unloading listen to those same events until the reply for their
 * DLC is there. Queries by DLC value first look at what came with the game, and ask the library by
 * identifier for the rest.
 */
#include "content/platform/StoreManager.h"

#include "content/DLCUtil.h"
#include "content/platform/NativeLibrary.h"
#include "content/platform/NativeMessageHandler.h"
#include "content/platform/RuntimeSettings.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"

namespace Vask {

namespace {

// These values, 0 to 3 in this order, are compared with the number in a native message. Inserting
// or moving an entry changes what the later numbers mean.
enum CallbackMethod {
    CALLBACK_FIRE_ON_INIT_FINISHED,
    CALLBACK_FIRE_ON_DLC_LOADED,
    CALLBACK_FIRE_ON_DLC_UNLOADED,
    CALLBACK_FIRE_ON_STORE_CLOSED,
};

// Goes to the library by value, so the order and types of the fields are part of the native
// interface. The texts are borrowed from the caller's options.
struct NativeStoreOptions {
    std::int32_t mode;
    const char* dlcIdentifier;      // null for none
    const char* userIdentifier;
};

using Text = const char*;
NativeFunction<void(Text key, Text value)> setBackendData("StoreManager_setBackendData");
NativeFunction<void(int receiver)> initStore("StoreManager_init");
NativeFunction<int(Text dlc)> getDlcInstallState("StoreManager_getDlcInstallState");
NativeFunction<int(Text dlc)> getDlcLoadState("StoreManager_getDlcLoadState");
NativeFunction<float(Text dlc)> getDlcDownloadProgress("StoreManager_getDlcDownloadProgress");
NativeFunction<std::int64_t(Text dlc)> getDlcDownloadSize("StoreManager_getDlcDownloadSize");
NativeFunction<char*(Text dlc)> getDlcDataPath("StoreManager_getDlcDataPath");
NativeFunction<void(Text dlc)> loadDlc("StoreManager_loadDlc");
NativeFunction<void(Text dlc)> unloadDlc("StoreManager_unloadDlc");
NativeFunction<void(NativeStoreOptions)> openStore("StoreManager_openStore");

/// Takes the reply about one DLC, and ignores those about others.
struct DlcReply : engine::Living {
    explicit DlcReply(const std::string& identifier) : identifier(identifier) {}
    // The event reports every DLC, so the identifier decides whether a reply counts. Until one
    // matches, `result` stays empty, which Await tells apart from a reply of false.
    void Take(const std::string& dlcIdentifier, bool success) {
        if (dlcIdentifier == identifier) result = success;
    }

    const std::string identifier;
    std::optional<bool> result;
};

} // namespace

StoreManager& StoreManager::Instance() {
    static engine::Static<StoreManager> instance;
    return *instance;
}

std::shared_ptr<AsyncOp<bool>> StoreManager::InitAsync() { return RuntimeSettings::Platform().InitStoreManager(); }

void StoreManager::Init(const BackendData& backendData) {
    // The start needs the receiver's number, and the settings have to be in place before it, so
    // this order matters.
    messageReceiverId = NativeMessageHandler::RegisterMessageReceiver(this);
    for (const auto& [key, value] : backendData) setBackendData(key.c_str(), value.c_str());
    initStore(messageReceiverId);
    // Without the platform library no reply would come, so the game sends itself one: the start has failed.
    if (!initStore.Exists())
        NativeMessageHandler::FireNativeCallback(messageReceiverId, CALLBACK_FIRE_ON_INIT_FINISHED, "", {"0"});
}

// The library's number is cast without a check, so DlcInstallState must use the same numbers as
// the library.
DlcInstallState StoreManager::GetDlcInstallState(const std::string& id) const {
    return DlcInstallState(getDlcInstallState(id.c_str()));
}
DlcLoadState StoreManager::GetDlcLoadState(const std::string& id) const {
    return DlcLoadState(getDlcLoadState(id.c_str()));
}
float StoreManager::GetDlcDownloadProgress(const std::string& id) const { return getDlcDownloadProgress(id.c_str()); }
std::int64_t StoreManager::GetDlcDownloadSize(const std::string& id) const { return getDlcDownloadSize(id.c_str()); }
std::string StoreManager::GetDlcDataPath(const std::string& id) const { return TakeText(getDlcDataPath(id.c_str())); }
void StoreManager::LoadDlc(const std::string& id) { loadDlc(id.c_str()); }
void StoreManager::UnloadDlc(const std::string& id) { unloadDlc(id.c_str()); }

void StoreManager::OpenStore(const OpenStoreOptions& options) {
    // Takes the optional by reference so that the pointer leads into `options`, which outlives the
    // call. Taken by value, the text would be gone before openStore read it.
    auto pointer = [](const std::optional<std::string>& text) { return text ? text->c_str() : nullptr; };
    engine::LogInfo("There is no store on this system. To install additional content, put its folder beside those in AssetBundles");
    openStore({std::int32_t(options.mode), pointer(options.dlcIdentifier), pointer(options.userIdentifier)});
}

void StoreManager::OpenStoreDlcList(const UserManager::Profile& user) {
    OpenStore({OpenStoreMode::DLC_LIST, std::nullopt, user.Identifier});
}
void StoreManager::OpenStoreGame(const UserManager::Profile& user) {
    OpenStore({OpenStoreMode::GAME, std::nullopt, user.Identifier});
}
void StoreManager::OpenStoreDlc(DLC dlc, const UserManager::Profile& user) {
    OpenStore({OpenStoreMode::DLC, DlcToIdentifier(dlc), user.Identifier});
}

// A DLC that is left out counts as not installed for every type, even if the library has it. For
// ANY, a preinstalled DLC is reported without asking the library. The base game is never a
// download, so DOWNLOADED answers NOT_INSTALLED for it.
DlcInstallState StoreManager::GetDlcInstallState(DLC dlc, DLCInstallationType installationType) const {
    if (DLCStoreMapping::IsLeftOut(dlc)) return DlcInstallState::NOT_INSTALLED;
    const bool isPreinstalled = DLCStoreMapping::IsDlcPreinstalled(dlc);
    const auto ifInstalled = [](bool isInstalled) {
        return isInstalled ? DlcInstallState::INSTALLED : DlcInstallState::NOT_INSTALLED;
    };
    switch (installationType) {
        case DLCInstallationType::ANY:
            return isPreinstalled ? DlcInstallState::INSTALLED : GetDlcInstallState(DlcToIdentifier(dlc));
        case DLCInstallationType::PREINSTALLED: return ifInstalled(isPreinstalled);
        case DLCInstallationType::DOWNLOADED:
            return dlc == DLC::BASE_GAME ? ifInstalled(false) : GetDlcInstallState(DlcToIdentifier(dlc));
    }
    // Reached only with a number that has no case above, since each case returns.
    throw std::invalid_argument(engine::ToText("Unknown Installation Type: ", std::int32_t(installationType)));
}

std::optional<std::string> StoreManager::GetDlcDataPath(DLC dlc, DLCInstallationType installationType) const {
    auto isInstalled = [&](DLCInstallationType type) {
        return GetDlcInstallState(dlc, type) == DlcInstallState::INSTALLED;
    };
    // PREINSTALLED and DOWNLOADED give the path without checking that the DLC is there. ANY checks
    // both in that order and calls this method again with the first type that fits, so the copy
    // that came with the game wins over a downloaded one.
    switch (installationType) {
        case DLCInstallationType::PREINSTALLED:
            return DLCUtil::StreamingAssetsPath() + "/AssetBundles/" + DLCUtil::DLCName(dlc);
        case DLCInstallationType::DOWNLOADED: return GetDlcDataPath(DlcToIdentifier(dlc));
        case DLCInstallationType::ANY:
            for (DLCInstallationType type : {DLCInstallationType::PREINSTALLED, DLCInstallationType::DOWNLOADED})
                if (isInstalled(type)) return GetDlcDataPath(dlc, type);
            return std::nullopt;
    }
    throw std::invalid_argument(engine::ToText("Unknown InstallType: ", std::int32_t(installationType)));
}

engine::Routine StoreManager::LoadDlcAsync(DLC dlc, DlcCallback callback) {
    return Await(&DlcLoaded, loadDlc, DlcToIdentifier(dlc), std::move(callback));
}

engine::Routine StoreManager::UnloadDlcAsync(DLC dlc, DlcCallback callback) {
    return Await(&DlcUnloaded, unloadDlc, DlcToIdentifier(dlc), std::move(callback));
}

// The identifier and callback are taken by value because the coroutine goes on over several
// frames, after the caller's own objects may be gone. If two calls wait for the same DLC and
// event, one reply ends both.
engine::Routine StoreManager::Await(DlcEvent* event, NativeFunction<void(const char*)> ask, std::string dlcIdentifier,
                                    DlcCallback callback) {
    DlcReply reply(dlcIdentifier);
    // Listening starts before the request, so a reply that comes during the request itself is not
    // missed.
    event->Add(&reply, &DlcReply::Take);
    // If the library lacks this function, the loop below ends at once and the callback gets false.
    // Otherwise it looks once per frame whether the reply has come.
    ask(dlcIdentifier.c_str());
    while (!reply.result && ask.Exists()) co_await engine::NextFrame();
    // `reply` lives in this coroutine, so it has to leave the event before the coroutine ends.
    event->Remove(&reply, &DlcReply::Take);
    if (callback) callback(dlcIdentifier, reply.result.value_or(false));
}

void StoreManager::OnNativeMessageReceived(int callbackMethod, std::string_view, const NativeArguments& arguments,
                                           std::string_view) {
    // Messages about a DLC carry its identifier first and the success second; the other two carry
    // only a truth value. The message that Init sends itself takes the same path, so listeners
    // need no special case for it.
    switch (callbackMethod) {
        case CALLBACK_FIRE_ON_INIT_FINISHED: return InitFinished(TruthAt(arguments, 0));
        case CALLBACK_FIRE_ON_DLC_LOADED: return DlcLoaded(TextAt(arguments, 0), TruthAt(arguments, 1));
        case CALLBACK_FIRE_ON_DLC_UNLOADED: return DlcUnloaded(TextAt(arguments, 0), TruthAt(arguments, 1));
        case CALLBACK_FIRE_ON_STORE_CLOSED: return StoreClosed(TruthAt(arguments, 0));
    }
    engine::LogError("Unknown Callback Method: ", callbackMethod);
}

} // namespace Vask
