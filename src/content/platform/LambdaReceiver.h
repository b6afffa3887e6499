#pragma once

#include "content/platform/INativeMessageReceiver.h"
#include "engine/base/OrderedMap.h"

#include <functional>

namespace Vask {

/// Lets plain functions receive replies: the library sends them here, with the function's number as the reply's.
class LambdaReceiver final : public INativeMessageReceiver {
public:
    using Lambda = std::function<void(const NativeArguments& messageArguments, std::string_view binaryData)>;

    static LambdaReceiver& Instance();
    void Initialize();
    int GetReceiverId() const { return receiverIdentifier; }

    /// A one-shot function is called once.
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
