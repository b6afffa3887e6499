#pragma once

#include "content/platform/INativeMessageReceiver.h"
#include "engine/base/OrderedMap.h"

#include <functional>
#include <optional>

namespace Vask {

/// Asks the device whether the game may do something, such as read storage.
class PermissionManager final : public INativeMessageReceiver {
public:
    /// Whether each permission was granted. Nothing if the reply was broken.
    using Grants = std::optional<engine::OrderedMap<std::string, bool>>;
    using RequestPermissionsFinishedHandler = std::function<void(const Grants& grants)>;

    static constexpr char READ_STORAGE[] = "android.permission.READ_EXTERNAL_STORAGE";
    static constexpr char WRITE_STORAGE[] = "android.permission.WRITE_EXTERNAL_STORAGE";

    static PermissionManager& Instance();

    /// Only the first call does anything.
    void Init();
    bool CheckPermission(const std::string& permission);
    void RequestPermissions(const std::vector<std::string>& permissions, RequestPermissionsFinishedHandler callback);

    void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                 const NativeArguments& messageArguments, std::string_view binaryData) override;

private:
    static Grants ReadGrants(const NativeArguments& arguments);

    int receiverIdentifier = -1;        // -1 until Init
    int nextCallbackId = 0;
    engine::OrderedMap<int, RequestPermissionsFinishedHandler> pendingRequests;
};

} // namespace Vask
