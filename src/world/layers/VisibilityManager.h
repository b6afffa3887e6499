#pragma once

#include "core/Singleton.h"

namespace Vask {

/// Tones down what hides the battle when several players look at one screen. All factors are 1 for one player.
class VisibilityManager : public Singleton<VisibilityManager> {
public:
    /// Once a level.
    void Initialize();

    /// Of shakes when somebody is hit.
    float GetShakeMod() const;
    float GetCloudAlphaMod() const;
    float GetWeatherAlphaMod() const;

private:
    int currentPlayerAmount = 1;
    float multiplayerMod = 1;
};

} // namespace Vask
