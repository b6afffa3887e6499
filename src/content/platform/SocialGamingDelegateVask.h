#pragma once

#include "content/platform/UserManager.h"
#include "core/types/EngineTypes.h"

namespace Vask {

/// Hands the player's picture to `avatarCallback`. One object is made when the game starts, and listens to the user manager.
class SocialGamingDelegateVask final : public engine::Living {
public:
    /// The object that was made last.
    static inline Ref<SocialGamingDelegateVask> Instance;
    static inline std::function<void(engine::Texture& avatar)> avatarCallback;

    SocialGamingDelegateVask() { Instance = this; }

    void OnPlayerAvatarReceived(UserManager::Profile* profile) {
        if (avatarCallback && profile && profile->Avatar) avatarCallback(*profile->Avatar);
    }
    void OnSignIn(UserManager::Profile*, std::uint64_t) {}
};

} // namespace Vask
