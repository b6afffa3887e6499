#pragma once

#include "content/platform/INativeMessageReceiver.h"
#include "engine/base/OrderedMap.h"

#include <functional>

namespace Vask {

/// Lets plain functions receive replies of the platform library. Each function has a number. A reply comes to this object, and
/// its `callbackMethod` is the number of the function that gets it.
class LambdaReceiver final : public INativeMessageReceiver {
public:
    using Lambda = std::function<void(const NativeArguments& messageArguments, std::string_view binaryData)>;

    static LambdaReceiver& Instance();
    void Initialize();
    int GetReceiverId() const { return receiverIdentifier; }

    /// Adds a function, and returns its number. A one-shot function is removed after its first call.
    int CreateReceiver(Lambda callback, bool isOneShot);
    void RemoveReceiver(int identifier) { registeredReceivers.Erase(identifier); }

    void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                 const NativeArguments& messageArguments, std::string_view binaryData) override;

private:
    struct LambdaReceiverData {
        Lambda callbackObject;
        bool isOneShot = false;
    };
    engine::OrderedMap<int, LambdaReceiverData> registeredReceivers;
    int lastIdentifier = 0;
    int receiverIdentifier = 0;
};

} // namespace Vask
