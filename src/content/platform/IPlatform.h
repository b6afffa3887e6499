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

    // The Result of these operations tells whether the service has started.
    std::shared_ptr<AsyncOp<bool>> InitStoreManager() const;
    /// `customData` is added to the settings that SetUserManagerBackendData makes, and must not repeat any of their keys.
    std::shared_ptr<AsyncOp<bool>> InitUserManager(AchievementConfigurations achievementConfiguration,
                                                   BackendData customData) const;
};

} // namespace Vask
