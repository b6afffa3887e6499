#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Tones down what hides the battle when several players look at one screen. All factors are 1 for one player.
class VisibilityManager : public Singleton<VisibilityManager> {
public:
    /// Called once per level.
    void Initialize();

    /// For the camera's shake when a player is hit.
    float GetShakeMod() const;
    float GetCloudAlphaMod() const;
    float GetWeatherAlphaMod() const;

private:
    int currentPlayerAmount = 1;
    float multiplayerMod = 1;
};

} // namespace Vask
