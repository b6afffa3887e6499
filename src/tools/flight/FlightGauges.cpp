#include "tools/flight/FlightGauges.h"

#include "audio/SnippetsHandler.h"
#include "bosses/common/Boss.h"
#include "engine/app/Report.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"
#include "flow/game/GameController.h"
#include "flow/loading/LoadingScreen.h"
#include "input/PlayerInputManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/HealthHandler.h"
#include "units/pools/BossPreloader.h"

namespace Vask {

FIELDS(FlightGauges, Component)

static constexpr double timeStepMs = 0.01, longestFrameMs = 1000;

static bool IsLevelInPlay() {
    Ref game = GameController::Instance();
    return game && game->isInitialized && (game->currentGameState() == GameState::GAMEPLAY || game->currentGameState() == GameState::CUTSCENE);
}

static bool IsSomethingLoading() {
    Ref screen = LoadingScreen::Instance();
    Ref game = GameController::Instance();
    if (screen) return screen->IsLoading();
    return game && game->levelExecutionManager && !game->levelExecutionManager->levelExecutionIsActive;
}

static bool IsAudible(float volume, const Ref<engine::MixerGroup>& output) { return volume * (output ? output->TotalGain() : 1) > 0.001f; }

static bool IsMusicSounding() {
    Ref music = SnippetsHandler::Instance();
    if (!music) return false;
    for (const Ref<engine::AudioSource>& player : {music->snippetPlayerA, music->snippetPlayerB, music->interruptPlayer})
        if (player && player->IsPlaying() && IsAudible(player->volume, player->output)) return true;
    using enum engine::PlaylistController::State;
    Ref playlist = music->snippetPlaylistController;
    return playlist && IsAudible(playlist->volume, playlist->output) &&
           (playlist->CurrentState() == Playing || playlist->CurrentState() == Crossfading);
}

static bool IsBossFighting() {
    Ref bosses = BossPreloader::Instance();
    Ref boss = bosses ? bosses->bossReference : nullptr;
    return boss && boss->currentPhaseIndex >= 0 && !boss->IsKilled();
}

void FlightGauges::OnCreate() {
    engine::Report::AddMeasure("slowFrameMs", [self = Ref(this)] { return self ? self->SlowFrameMs() : 0; });
    engine::Report::AddMeasure("loadMs", [self = Ref(this)] { return self ? self->loadMs : 0; });
    engine::Report::AddMeasure("music", [self = Ref(this)] { return self ? self->MusicShare() : 0; });
    engine::Report::Add("bossSeconds", [self = Ref(this)] { return std::int64_t(self ? self->bossFrames / 60 : 0); });
    engine::Report::AddMeasure("healthLost", [self = Ref(this)] { return self ? self->healthLost : 0; });
}

// A frame's time is known in the next one.
void FlightGauges::LateTick() {
    TimeLoading();
    NoteHealth();
    if (!std::exchange(wasInPlay, IsLevelInPlay())) return;
    const auto steps = std::size_t(std::ceil(std::min(engine::Report::LastFrameMs(), longestFrameMs) / timeStepMs));
    if (steps >= framesByTime.size()) framesByTime.resize(steps + 1);
    ++framesByTime[steps];
    ++playFrames;
    musicFrames += IsMusicSounding();
    bossFrames += IsBossFighting();
}

void FlightGauges::NoteHealth() {
    Ref game = GameController::Instance();
    const PlayerAircraft* leader = game && game->isInitialized ? game->inputManager->LeadingAircraft() : nullptr;
    const float health = leader && leader->healthHandler->currentMaxHp > 0 ? leader->healthHandler->hp / leader->healthHandler->currentMaxHp : 0;
    healthLost += std::max(lastHealth - health, 0.0f) * (leader ? 1 : 0);
    lastHealth = health;
}

void FlightGauges::TimeLoading() {
    const bool isLoading = IsSomethingLoading();
    const Clock::time_point now = Clock::now();
    if (isLoading || wasLoading) loadMs = std::max(loadMs, std::chrono::duration<double, std::milli>(now - loadingSince).count());
    else loadingSince = now;
    wasLoading = isLoading;
}

double FlightGauges::SlowFrameMs() const {
    int slower = 0;
    for (std::size_t steps = framesByTime.size(); steps-- > 0;) {
        slower += framesByTime[steps];
        if (slower * 1000.0 >= playFrames) return double(steps) * timeStepMs;
    }
    return 0;
}

double FlightGauges::MusicShare() const { return playFrames ? double(musicFrames) / playFrames : 0; }

} // namespace Vask
