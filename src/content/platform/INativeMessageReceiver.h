#pragma once

#include "content/platform/NativeArguments.h"
#include "engine/object/Living.h"

#include <string_view>

namespace Vask {

/// Receives replies of the platform library.
class INativeMessageReceiver : public engine::Living {
public:
    INativeMessageReceiver() = default;
    INativeMessageReceiver(const INativeMessageReceiver&) = delete;
    INativeMessageReceiver& operator=(const INativeMessageReceiver&) = delete;

    /// Called on the main thread. An exception is logged, and other replies still arrive.
    virtual void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                         const NativeArguments& messageArguments, std::string_view binaryData) = 0;
};

} // namespace Vask
