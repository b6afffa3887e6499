#pragma once

#include "core/InitializableBehaviour.h"

#include <vector>

namespace Vask {

class AircraftData;
class Player;
class PlayerAircraft;

/// Who takes part in the fight.
class ActiveBattleParticipants : public InitializableBehaviour<> {
public:
    std::vector<Ref<PlayerAircraft>> activePlayers;
    Ref<AircraftData> selectedPlayerAircraft;       // of the player who was built last

    /// Builds the aircraft of a player slot, switched off. A slot without a player gets one. `preview` is an aircraft to
    /// fly in place of the player's own, or null.
    PlayerAircraft* PreloadPlayer(int playerIndex, AircraftData* preview);

protected:
    Routine InitializeInternalAsync() override { co_await NextFrame(); }

private:
    static std::shared_ptr<Player> MakePlayer();
    static AircraftData* ChooseAircraft(const Player& player);
};

} // namespace Vask
