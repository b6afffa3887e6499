#pragma once

#include "content/platform/UserManager.h"

namespace Vask {

/// What differs from system to system when the platform services start.
class IPlatform {
public:
    virtual ~IPlatform() = default;
    virtual std::string ID() const = 0;
    virtual std::string Name() const = 0;
    virtual void SetStoreManagerBackendData(BackendData&) const {}
    virtual void SetUserManagerBackendData(BackendData&) const {}

    // Run the operation's routine; the result tells whether the service has started.
    std::shared_ptr<AsyncOp<bool>> InitStoreManager() const;
    /// `customData` comes after the platform's own; a key may be there only once.
    std::shared_ptr<AsyncOp<bool>> InitUserManager(AchievementConfigurations achievementConfiguration,
                                                   BackendData customData) const;
};

} // namespace Vask
