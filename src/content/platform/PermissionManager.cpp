/*
 * Passes permission requests to the platform library and matches its replies to the callers'
 * functions. Each request gets a number, under which its function waits in pendingRequests. The
 * reply arrives through NativeMessageHandler with that number as its first argument, followed by
 * the outcome for each permission. Init must come before the first request, because it tells the
 * library which receiver to answer.
 */
#include "content/platform/PermissionManager.h"

#include "content/platform/NativeLibrary.h"
#include "content/platform/NativeMessageHandler.h"
#include "engine/base/Log.h"
#include "engine/base/Static.h"

namespace Vask {

namespace {

constexpr int CALLBACK_FIRE_ON_REQUEST_ACHIEVEMENTS_FINISHED = 0;       // in spite of its name: a request for permissions has ended
constexpr char replyName[] = "CALLBACK_FIRE_ON_REQUEST_ACHIEVEMENTS_FINISHED";

NativeFunction<void(int receiver)> initModule("PermissionManager_init");
NativeFunction<int(const char* permission)> checkPermission("PermissionManager_checkPermission");
NativeFunction<void(int request, const char* const* permissions, int count)> requestPermissions(
    "PermissionManager_requestPermissions");

} // namespace

PermissionManager& PermissionManager::Instance() {
    static engine::Static<PermissionManager> instance;
    return *instance;
}

void PermissionManager::Init() {
    if (receiverIdentifier >= 0) return;
    receiverIdentifier = NativeMessageHandler::RegisterMessageReceiver(this);
    initModule(receiverIdentifier);
}

// Gives false, too, if the library lacks the function, because the call then returns 0.
bool PermissionManager::CheckPermission(const std::string& permission) { return checkPermission(permission.c_str()); }

void PermissionManager::RequestPermissions(const std::vector<std::string>& permissions,
                                           RequestPermissionsFinishedHandler callback) {
    const int request = nextCallbackId++;
    pendingRequests[request] = std::move(callback);
    // The pointer list is a temporary that lasts only until this call returns.
    requestPermissions(request, PointersOf(permissions).data(), int(permissions.size()));
}

void PermissionManager::OnNativeMessageReceived(int callbackMethod, std::string_view, const NativeArguments& arguments,
                                                std::string_view) {
    if (callbackMethod != CALLBACK_FIRE_ON_REQUEST_ACHIEVEMENTS_FINISHED) return;
    if (arguments.empty()) return engine::LogError("Invalid arguments for ", replyName);
    int request = 0;
    if (!ParseNumber(arguments[0], request))
        return engine::LogError("Invalid callback id for ", replyName, ": ", arguments[0]);
    const RequestPermissionsFinishedHandler* found = pendingRequests.Find(request);
    if (!found) return engine::LogError("No callback with id ", request, " found for ", replyName);
    const RequestPermissionsFinishedHandler callback = *found;
    // The entry goes before the function runs, so a request is answered at most once, and the
    // function may itself make new requests without disturbing this one.
    pendingRequests.Erase(request);
    const Grants grants = ReadGrants(arguments);
    if (callback) callback(grants);
}

PermissionManager::Grants PermissionManager::ReadGrants(const NativeArguments& arguments) {
    std::size_t count = 0;
    const char* problem = nullptr;
    // A reply holds the request number, the count, and then a name and a truth value for each
    // permission. Two permissions make 6 arguments, and (6 - 2) / 2 is 2. The test for an even
    // size is needed because 7 arguments would also give 2 after rounding down. A negative count
    // fails to parse, as the type is unsigned.
    if (arguments.size() < 2 || !ParseNumber(arguments[1], count)) problem = "Failed to get array length";
    else if (count != (arguments.size() - 2) / 2 || arguments.size() % 2 != 0) problem = "Invalid array length";
    if (problem) return engine::LogError(problem), std::nullopt;
    Grants grants(std::in_place);
    for (std::size_t i = 2; i < arguments.size(); i += 2) {
        if (grants->Contains(arguments[i])) throw std::runtime_error(arguments[i] + " is there twice");
        (*grants)[arguments[i]] = TruthAt(arguments, i + 1);
    }
    return grants;
}

} // namespace Vask
