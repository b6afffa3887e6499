#pragma once

#include "content/platform/NativeArguments.h"
#include "engine/object/Living.h"

#include <string_view>

namespace Vask {

/// Somebody who gets replies of the native library.
class INativeMessageReceiver : public engine::Living {
public:
    INativeMessageReceiver() = default;
    INativeMessageReceiver(const INativeMessageReceiver&) = delete;
    INativeMessageReceiver& operator=(const INativeMessageReceiver&) = delete;

    /// On the main thread. Whatever it throws ends this message alone.
    virtual void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier,
                                         const NativeArguments& messageArguments, std::string_view binaryData) = 0;
};

} // namespace Vask
