#pragma once

#include "core/Singleton.h"
#include "core/types/ComponentTypes.h"

#include <string>
#include <vector>

namespace engine { class AudioClip; }

namespace Vask {

/// Shows which numbered axes and buttons move, for a pad that the game does not know.
class DetectUnknownControllerMappings : public Component {
public:
    void LateTick() override;
};

/// Starts a random one of its clips every quarter of a second.
class AudioTester : public Component {
public:
    std::vector<Ref<engine::AudioClip>> clips;

    void OnFirstTick() override { Start(PlayOn()); }

private:
    Routine PlayOn();
};

/// Draws all colliders, the stretch of the map on which each ground unit is active, and the edge of the battle area.
class OutlineDisplay : public Component {
public:
    void LateTick() override;
};

/// Shows the leader's health, the score towards the next power-up, and the place in the timeline.
class BalanceDisplay : public Component {
public:
    void LateTick() override;
};

/// What the game was built from.
struct VersionControlInfo {
    std::string Revision, Node, Branch, User, Date, BuildUser;
};

namespace VersionControl {
/// Returns what the build has noted. A field is empty if the build did not know its value.
const VersionControlInfo& GetVersionControlInfo();
}

/// Shows the version in a corner.
class DebugOverlay : public Singleton<DebugOverlay> {
public:
    void LateTick() override;
};

/// Writes a coloured line into the log, to try the colours.
class DebugColor : public Component {
public:
    void OnFirstTick() override;
};

/// Does nothing but remove itself. Nothing in the game needs it.
class RecompileCheck : public Component {
public:
    void OnFirstTick() override { engine::Destroy(this); }
};

/// A single stopwatch, for code that wants to know how long something takes. While it runs, another start only logs an error.
namespace VaskDiagnostics {
void StopwatchStart();
/// Logs the seconds since StopwatchStart.
void StopwatchStop(std::string_view label);
}

} // namespace Vask
