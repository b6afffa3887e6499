#pragma once

#include "engine/object/Living.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Vask {

/// An argument that did not come is none.
using NativeArguments = std::vector<std::optional<std::string>>;

/// Somebody who gets replies of the native library.
class INativeMessageReceiver : public engine::Living {
public:
    /// On the main thread. Whatever it throws ends this message alone.
    virtual void OnNativeMessageReceived(int callbackMethod, std::string_view moduleIdentifier, const NativeArguments& messageArguments,
                                         std::string_view binaryData) = 0;
};

} // namespace Vask
