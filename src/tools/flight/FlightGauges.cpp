/*
 * Gathers figures about the flight in each frame and hands them to the report on request. LateTick
 * first times loading, follows the leader's health and watches for a new level; then, if the last
 * frame was one of play, it adds that frame to the counters. Hits arrive apart from this, through
 * the event that NoteNewLevel subscribes to. The sums run on through all levels, and only the
 * seconds of the boss's phases start anew with each. Frames become seconds by a division by 60, so
 * these figures assume 60 frames a second.
 */
#include "tools/flight/FlightGauges.h"

#include "audio/SnippetsHandler.h"
#include "bosses/common/Boss.h"
#include "engine/app/Report.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/PlaylistController.h"
#include "engine/ui/Image.h"
#include "flow/game/GameController.h"
#include "flow/loading/LoadingScreen.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_LevelProgress.h"
#include "input/PlayerInputManager.h"
#include "level/timeline/LevelExecutionManager.h"
#include "save/statistics/RunStatisticsManager.h"
#include "units/aircraft/PlayerAircraft.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "units/pools/ActiveBattleParticipants.h"
#include "units/pools/BossPreloader.h"
#include "weapons/shots/Projectile.h"

#include <algorithm>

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
    // If there is a loading screen, it alone decides. The state of the level's execution counts
    // only without one.
    if (screen) return screen->IsLoading();
    return game && game->levelExecutionManager && !game->levelExecutionManager->levelExecutionIsActive;
}

// Without an output the gain is 1. A player at volume 0.5 on a muted group yields 0 and counts as
// silent.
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

/// Returns -1 without a boss.
static int PhaseOfBoss() {
    // A killed boss counts as none, so its last phase stops growing although the reference may
    // remain.
    Ref bosses = BossPreloader::Instance();
    Ref boss = bosses ? bosses->bossReference : nullptr;
    return boss && !boss->IsKilled() ? boss->currentPhaseIndex : -1;
}

/// Returns whether enemies are left although the level's progress bar is full. Fights against bosses do not count.
static bool IsFightingWithFullBar() {
    Ref game = GameController::Instance();
    Ref bosses = BossPreloader::Instance();
    Ref bar = game && game->hudManager ? game->hudManager->levelProgressHUD : nullptr;
    // The limit lies just below 1 to allow for rounding in the fill amount. Here a boss rules the
    // count out as long as its reference exists, killed or not.
    if (!bar || !bar->progressBar || bar->progressBar->fillAmount < 0.999f || (bosses && bosses->bossReference)) return false;
    return game->currentGameState() == GameState::GAMEPLAY && game->activeBattleParticipants->GetEnemiesCountOnPlayerAltitude() > 0;
}

void FlightGauges::OnCreate() {
    engine::Report::AddMeasure("slowFrameMs", [self = Ref(this)] { return self ? self->SlowFrameMs() : 0; });
    engine::Report::AddMeasure("loadMs", [self = Ref(this)] { return self ? self->loadMs : 0; });
    engine::Report::AddMeasure("music", [self = Ref(this)] { return self ? self->MusicShare() : 0; });
    engine::Report::Add("bossSeconds", [self = Ref(this)] { return std::int64_t(self ? self->bossFrames / 60 : 0); });
    engine::Report::Add("bossPhases", [self = Ref(this)] { return self ? self->BossPhases() : std::string(); });
    engine::Report::Add("lostTo", [self = Ref(this)] { return self ? self->LostTo() : std::string(); });
    engine::Report::Add("fullSeconds", [self = Ref(this)] { return std::int64_t(self ? self->fullFrames / 60 : 0); });
    engine::Report::AddMeasure("healthLost", [self = Ref(this)] { return self ? self->healthLost : 0; });
}

// Counts the frame before this one, because a frame's time is known only in the next one.
void FlightGauges::LateTick() {
    TimeLoading();
    NoteHealth();
    NoteNewLevel();
    // Stores whether this frame is in play and returns the same for the last one, whose time is
    // now known. The calls above stand before this return because they are needed outside of play,
    // too.
    if (!std::exchange(wasInPlay, IsLevelInPlay())) return;
    // A frame of 16.666 ms gives 1666.6 steps, rounded up to index 1667. The cap at one second
    // limits the size of the table.
    const auto steps = std::size_t(std::ceil(std::min(engine::Report::LastFrameMs(), longestFrameMs) / timeStepMs));
    if (steps >= framesByTime.size()) framesByTime.resize(steps + 1);
    ++framesByTime[steps];
    ++playFrames;
    musicFrames += IsMusicSounding();
    if (const int phase = PhaseOfBoss(); phase >= 0) {
        ++bossFrames;
        // The size never shrinks here, so a return to an earlier phase keeps the later counts. New
        // phases start at 0.
        phaseFrames.resize(std::max(phaseFrames.size(), std::size_t(phase) + 1));
        ++phaseFrames[std::size_t(phase)];
    }
    fullFrames += IsFightingWithFullBar();
}

void FlightGauges::NoteHealth() {
    Ref game = GameController::Instance();
    const PlayerAircraft* leader = game && game->isInitialized ? game->inputManager->LeadingAircraft() : nullptr;
    const float health = leader && leader->healthHandler->currentMaxHp > 0 ? leader->healthHandler->hp / leader->healthHandler->currentMaxHp : 0;
    // Only losses add up: from 0.8 to 0.5 adds 0.3, and healing to 0.7 adds nothing. Without a
    // leader the factor 0 keeps his absence from counting as a loss, and lastHealth becomes 0, so
    // his return adds nothing either.
    healthLost += std::max(lastHealth - health, 0.0f) * (leader ? 1 : 0);
    lastHealth = health;
}

// Every level has a RunStatisticsManager of its own. If it is not the one of the last frame, a new level has begun.
void FlightGauges::NoteNewLevel() {
    Ref game = GameController::Instance();
    const Ref<RunStatisticsManager> now = game && game->isInitialized ? game->runStatisticsManager : nullptr;
    // Between levels the old statistics and phases stay, so the report can still show the last
    // boss. The comparison also makes sure that each new manager gets the handler once.
    if (!now || now == statistics) return;
    statistics = now;
    phaseFrames.clear();
    now->OnDamaged.Add(this, &FlightGauges::NoteHit);
}

void FlightGauges::NoteHit(UnitType, UnitType victim, bool, DamageInfo* record) {
    // Only hits on players that can lose health count.
    if (victim != UnitType::PLAYER || !record->m_Victim || record->m_Victim->healthHandler->isImmortal()) return;
    const Ref<Projectile> shot = record->m_InfoType == DamageInfoType::PROJECTILE ? record->m_Projectile : nullptr;
    const std::string cause = shot && shot->weaponData ? shot->weaponData->DBItemName
                              : record->m_InfoType == DamageInfoType::SPECIAL ? record->m_SpecialCase
                              : record->m_Predator ? "touch of " + record->m_Predator->object->name.Text() : "?";
    // A hit takes no more than is left: 50 damage at 20 of 100 health counts as 0.2 lives. The key
    // joins phase and cause, so the same weapon has an entry for each phase.
    lostTo[engine::ToText(PhaseOfBoss(), ' ', cause)] += std::min(record->m_Damage, record->m_Victim->healthHandler->hp) / record->m_Victim->healthHandler->currentMaxHp;
}

std::string FlightGauges::LostTo() const {
    std::vector<std::pair<float, std::string>> most;
    // The negative sign makes the ascending sort put the greatest loss first. Causes of 0.05 lives
    // or less are left out below.
    for (const auto& [cause, lives] : lostTo) most.emplace_back(-lives, cause);
    std::ranges::sort(most);
    std::string text;
    for (const auto& [lives, cause] : most)
        if (lives < -0.05f) text += engine::Format("{0}{1} {2:F2}", text.empty() ? "" : ", ", cause, -lives);
    return text;
}

std::string FlightGauges::BossPhases() const {
    std::string text;
    // Whole seconds, rounded down: 600 and 150 frames give "10, 2".
    for (const int frames : phaseFrames) text += (text.empty() ? "" : ", ") + std::to_string(frames / 60);
    return text;
}

void FlightGauges::TimeLoading() {
    const bool isLoading = IsSomethingLoading();
    const Clock::time_point now = Clock::now();
    // loadingSince stays at the last frame without loading, so the time includes the frame in
    // which loading began. wasLoading adds the one in which it ended.
    if (isLoading || wasLoading) loadMs = std::max(loadMs, std::chrono::duration<double, std::milli>(now - loadingSince).count());
    else loadingSince = now;
    wasLoading = isLoading;
}

double FlightGauges::SlowFrameMs() const {
    int slower = 0;
    for (std::size_t steps = framesByTime.size(); steps-- > 0;) {
        slower += framesByTime[steps];
        // Counts from the slowest frame down until a thousandth of all is reached. Among 5000
        // frames that is the fifth slowest; with 1000 or fewer it is the slowest.
        if (slower * 1000.0 >= playFrames) return double(steps) * timeStepMs;
    }
    return 0;
}

double FlightGauges::MusicShare() const { return playFrames ? double(musicFrames) / playFrames : 0; }

} // namespace Vask
