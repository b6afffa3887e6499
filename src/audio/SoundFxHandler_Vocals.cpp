/*
 * Plays spoken lines and decides when pilots shout in a fight. VocalTrigger takes the damage
 * events and picks a method for the occasion, which asks MayShout, chooses a line and a speaker,
 * and gets to StartVocal by way of Shout or PlayRandomVocal. StartVocal adds the line to
 * ongoingVocals and restarts the pause timer. UpdateOngoingVocals has to run regularly, since it
 * counts the timer down and removes finished lines; otherwise one old line would keep MayShout
 * from agreeing. A forced shout skips MayShout.
 */
#include "audio/SoundFxHandler.h"

#include "audio/voices/Voices.h"
#include "core/time/VaskTime.h"
#include "database/levels/LevelData.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/sound/Sound.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "save/profile/CurrentProfile.h"
#include "save/statistics/RunStatisticsManager.h"
#include "story/cutscenes/SkipHandler.h"
#include "story/dialogue/DialogueBox.h"
#include "units/health/DamageInfo.h"
#include "units/health/HealthHandler.h"
#include "wingmen/Wingman.h"
#include "wingmen/WingmanManager.h"
#include "wingmen/hindrances/Hindrance.h"
#include "world/camera/CameraSystem.h"

namespace Vask {

namespace {

/// The numbers of the general lines, which pilots shout in any level.
enum VocalLine {
    VOCALS_REVIVE_ID = 1, VOCALS_WARNING_ID, VOCALS_ENEMY_KILLED_ID, VOCALS_OUCH_ID, VOCALS_WATCHOUT_ID, VOCALS_CRASHING_ID,
    VOCALS_DAMN_ID, VOCALS_BE_BACK_ID, VOCALS_ENEMIES_10CLOCK_ID, VOCALS_ENEMIES_11CLOCK_ID, VOCALS_ENEMIES_12CLOCK_ID,
    VOCALS_ENEMIES_01CLOCK_ID, VOCALS_ENEMIES_02CLOCK_ID, VOCALS_NEED_SUPPORT_ID, VOCALS_ENEMIES_06CLOCK_A_ID,
    VOCALS_ENEMIES_06CLOCK_B_ID, VOCALS_ENEMIES_06CLOCK_C_ID, VOCALS_REGRET_THIS_ID, VOCALS_YEAH_ID, VOCALS_EAT_THIS_ID,
    VOCALS_NICE_SHOT_ID, VOCALS_NOT_BAD_ID, VOCALS_WOW_ID, VOCALS_END_THIS_ID, VOCALS_ENEMIES_SPREADING_OUT_ID,
};
constexpr int enemyKilledLines[] = {VOCALS_ENEMY_KILLED_ID, VOCALS_NOT_BAD_ID, VOCALS_WOW_ID, VOCALS_EAT_THIS_ID};
constexpr int criticalHitLines[] = {VOCALS_YEAH_ID, VOCALS_NICE_SHOT_ID};

constexpr float VOCALS_CHANCE_AFTER_REVIVE = 1, VOCALS_CHANCE_WINGMAN_HURT = 0.05f, VOCALS_CHANCE_ENEMY_KILLED = 0.05f,
                VOCALS_CHANCE_WINGMAN_CRASHING = 0.5f, VOCALS_CHANCE_ASK_FOR_HELP = 0.15f, VOCALS_CHANCE_CRIT = 0.1f;
constexpr float healthInDanger = 0.33f;
constexpr float interruption = 0.15f;       // seconds in which a line fades out when the next one interrupts it

std::string GeneralVocal(int line, std::string_view speaker) {
    return engine::Format("T_CAMPAIGN_ALLIES_GENERAL_TEXT_{0:00}_ALLIES_{1}", line, speaker);
}

std::optional<int> LineForDirection(int oClock) {
    switch (oClock) {
        case 1: return VOCALS_ENEMIES_01CLOCK_ID;
        case 2: return VOCALS_ENEMIES_02CLOCK_ID;
        // Int leaves out its upper bound, as PickFrom relies on too, so this gives 15, 16 or 17,
        // which are the lines A, B and C.
        case 6: return VOCALS_ENEMIES_06CLOCK_A_ID + engine::Random::Looks().Int(0, 3);
        case 10: return VOCALS_ENEMIES_10CLOCK_ID;
        case 11: return VOCALS_ENEMIES_11CLOCK_ID;
        case 12: return VOCALS_ENEMIES_12CLOCK_ID;
        default: return {};
    }
}

// The list must not be empty, as no index would be valid. PlayRandomVocal and GetRandomWingman
// check this before they call.
template<class List>
auto PickFrom(const List& list) { return list[std::size_t(engine::Random::Looks().Int(0, int(list.size())))]; }
bool TossCoin() { return engine::Random::Looks().Value() >= 0.5f; }

bool IsFriend(UnitType type) { return type == UnitType::WINGMAN || type == UnitType::PLAYER; }
bool IsHindered(const Wingman* wingman) { return wingman->hindrance && wingman->hindrance->GetIsActive(); }
bool HasMindForTalk(const Wingman* wingman) { return wingman && !IsHindered(wingman); }

bool IsInPicture(const Wingman* wingman) {
    Ref camera = CameraSystem::Instance();
    return camera && camera->gameCameraBounds.Contains2D(wingman->object->Position());
}

std::vector<Wingman*> FitWingmen() {
    Ref wingmen = WingmanManager::Instance();
    std::vector<Wingman*> fit = wingmen ? wingmen->GetGoodGuys(false, false) : std::vector<Wingman*>();
    std::erase_if(fit, [](const Wingman* one) { return !HasMindForTalk(one) || one->alreadyDeadOrGone || one->healthHandler->hp <= 0; });
    return fit;
}

/// Returns the other wingmen who are on the screen and fit to comment on what happens to `wingman`.
std::vector<Wingman*> WitnessesOf(const Wingman* wingman) {
    std::vector<Wingman*> others = FitWingmen();
    std::erase_if(others, [&](const Wingman* other) { return (wingman && other->wingmanName == wingman->wingmanName) || !IsInPicture(other); });
    return others;
}

} // namespace

// ---- lines

engine::PlayedSound SoundFxHandler::Speak(std::string_view key, std::string_view speaker, SceneObject* source) const {
    // A recording takes precedence over speech from voices. If there is neither, the result is an
    // empty PlayedSound, and StartVocal then leaves the other lines and the timer alone.
    if (engine::SoundGroup* recording = engine::Sound::FindGroup(key)) return engine::Sound::Play(recording, source);
    std::shared_ptr<Speech> speech = voices ? voices->Say(key, speaker) : nullptr;
    return speech ? engine::Sound::Play(std::move(speech), "Voices", source) : engine::PlayedSound();
}

engine::PlayedSound SoundFxHandler::StartVocal(std::string audioID, std::string_view speaker, SceneObject* source) {
    if (SkipHandler::IsSkippingActive()) return {};
    // Replaces each ALLIES in the key, and a general key has two. The loop ends because AXIS does
    // not contain the word it looks for; 6 is the length of ALLIES.
    if (CurrentCampaign() == CampaignFaction::AXIS)
        for (std::size_t at; (at = audioID.find("ALLIES")) != audioID.npos;) audioID.replace(at, 6, "AXIS");
    const engine::PlayedSound vocal = Speak(audioID, speaker, source);
    if (!vocal) return {};
    if (!source)                                // shouts, which have a source, interrupt no other line
        for (const engine::PlayedSound& former : ongoingVocals) former.FadeOut(interruption);
    ongoingVocals.push_back(vocal);
    // Lines without a source restart the pause just as shouts do, so the shouts set off by damage
    // keep their distance from both.
    currentRandomVocalsPauseTimer = engine::Random::Looks().Float(randomVocalsPauseMin, randomVocalsPauseMax);
    return vocal;
}

engine::PlayedSound SoundFxHandler::PlayVocal(std::string audioID, SceneObject* audioSource) {
    return StartVocal(std::move(audioID), {}, audioSource);
}

// A general line has a key for each character, so it needs one and gets the name appended. Other
// lines keep their key, and the name then matters only if Speak has to ask voices.
engine::PlayedSound SoundFxHandler::PlayVocal(std::string audioID, bool isGeneralVocal, std::optional<CharacterIdentity> characterID) {
    if (isGeneralVocal && !characterID) return {};
    const std::string speaker = characterID ? engine::NameOf(*characterID) : std::string();
    return StartVocal(isGeneralVocal ? audioID + "_" + speaker : audioID, speaker, nullptr);
}

engine::PlayedSound SoundFxHandler::PlayRandomVocal(std::span<const int> lines, std::string_view speaker, SceneObject* audioSource) {
    return lines.empty() ? engine::PlayedSound() : PlayVocal(GeneralVocal(PickFrom(lines), speaker), audioSource);
}

void SoundFxHandler::UpdateOngoingVocals() {
    currentRandomVocalsPauseTimer -= VaskTime::player.deltaTime;
    std::erase_if(ongoingVocals, [](const engine::PlayedSound& vocal) { return !vocal.IsPlaying(); });
    Ref game = GameController::Instance();
    const bool fades = SkipHandler::IsSkippingActive() && game && game->currentLevelData && game->currentLevelData->fadeOutSoundsAtSkip;
    // The exchange comes first so that the flag is updated in each call. The fade is thus started
    // once, in the call in which fades turns true, and not again while the skipping lasts.
    if (std::exchange(areVocalsFading, fades) || !fades) return;
    for (const engine::PlayedSound& vocal : ongoingVocals) vocal.FadeTo(0, 2);
}

// ---- when pilots speak up

bool SoundFxHandler::triggeredVocalsAllowed() const {
    Ref game = GameController::Instance();
    if (vocalsBlockedCounter > 0 || !game || !game->hudManager) return false;
    Ref box = game->hudManager->dialogueBox;
    return !box || !box->dialogueIsActive;
}

// A number is drawn only if no line is playing, and a chance of 1 leaves nothing to luck. The
// pause timer is not checked here: VocalTrigger and VocalsWelcomeAfterRevive do that, while
// VocalsEnemiesIncoming may shout during the pause.
bool SoundFxHandler::MayShout(float chance) const {
    return ongoingVocals.empty() && engine::Random::Looks().Value() <= chance && triggeredVocalsAllowed();
}

void SoundFxHandler::RegisterVocalEvents(bool isRegistered) {
    Ref game = GameController::Instance();
    if (!game || !game->runStatisticsManager) return;
    if (isRegistered) game->runStatisticsManager->OnDamaged.AddUnique(this, &SoundFxHandler::VocalTrigger);
    else game->runStatisticsManager->OnDamaged.Remove(this, &SoundFxHandler::VocalTrigger);
}

void SoundFxHandler::VocalTrigger(UnitType predator, UnitType victim, bool isGoingToDie, DamageInfo* dmgInfo) {
    if (!dmgInfo || currentRandomVocalsPauseTimer > 0 || !triggeredVocalsAllowed()) return;
    if (IsFriend(victim)) {
        auto* wingman = dynamic_cast<Wingman*>(dmgInfo->m_Victim.Get());
        if (!wingman) return;
        // Death goes before danger, and danger before plain damage. With the limit at 0.33, a
        // health of 0.3 leads to a call for support and 0.5 to VocalsWingmanHurt.
        if (isGoingToDie) VocalsWingmanKilled(wingman, false);
        else if (wingman->healthHandler->GetCurrentHealthPercentage() <= healthInDanger) VocalsCallForSupport(wingman, false);
        else VocalsWingmanHurt(wingman, false);
        return;
    }
    VaskModularUnit* attacker = dmgInfo->m_Predator.Get();
    auto* shooter = attacker ? dynamic_cast<Wingman*>(attacker->rootUnit.Get()) : nullptr;
    if (!shooter) return;
    // For the player's own kills null is passed, which VocalsEnemyKilled turns down, so nobody
    // comments on them. The shooter is found through rootUnit, so a kill by a part of a wingman
    // counts, whereas a critical hit needs the attacker itself to be a Wingman.
    if (IsFriend(predator) && isGoingToDie) VocalsEnemyKilled(shooter->isPlayer ? nullptr : shooter, false);
    else if (dmgInfo->m_IsCritical && dynamic_cast<Wingman*>(attacker)) VocalsCritDealed(shooter, false);
}

// Avoids the last speaker if someone else can talk. Of two pilots, the one who did not speak last
// is chosen; a pilot who is alone in the list speaks again. An empty list gives null, which Shout
// accepts.
Wingman* SoundFxHandler::GetRandomWingman(const std::vector<Wingman*>& allowedWingmen) {
    if (allowedWingmen.empty()) return nullptr;
    std::vector<Wingman*> preferred = allowedWingmen;
    std::erase_if(preferred, [this](const Wingman* one) {
        const bool canSpeak = !IsHindered(one) || one->hindrance->Is(HINDRANCE_TYPE::NIGHTBLIND) || one->hindrance->Is(HINDRANCE_TYPE::SCHIZOPHRENIA);
        return !canSpeak || one->wingmanName == lastRandomVocalSpeaker;
    });
    Wingman* chosen = PickFrom(preferred.empty() ? allowedWingmen : preferred);
    lastRandomVocalSpeaker = chosen->wingmanName;
    return chosen;
}

// ---- what they say

void SoundFxHandler::Shout(int line, Wingman* speaker) {
    if (speaker) PlayVocal(GeneralVocal(line, speaker->GetWingmanName()), speaker->object);
}

void SoundFxHandler::VocalsWingmanKilled(Wingman* crashingWingman, bool forced) {
    if (!HasMindForTalk(crashingWingman)) return;
    const bool isSeenToCrash = IsInPicture(crashingWingman) && !crashingWingman->healthHandler->keepHealthAtOne;
    if (forced || (isSeenToCrash && MayShout(VOCALS_CHANCE_WINGMAN_CRASHING)))
        Shout(TossCoin() ? VOCALS_CRASHING_ID : VOCALS_BE_BACK_ID, crashingWingman);
}

void SoundFxHandler::VocalsCallForSupport(Wingman* wingmanInDanger, bool forced) {
    if (!HasMindForTalk(wingmanInDanger) || !(forced || MayShout(VOCALS_CHANCE_ASK_FOR_HELP))) return;
    // The exchange stores the new name and compares the old one, so a wingman who was the last
    // speaker does not call again until another has been recorded in between.
    if (std::exchange(lastRandomVocalSpeaker, wingmanInDanger->wingmanName) != wingmanInDanger->wingmanName)
        Shout(VOCALS_NEED_SUPPORT_ID, wingmanInDanger);
}

void SoundFxHandler::VocalsWingmanHurt(Wingman* damagedWingman, bool forced) {
    if (!HasMindForTalk(damagedWingman) || !(forced || MayShout(VOCALS_CHANCE_WINGMAN_HURT))) return;
    const std::vector<Wingman*> witnesses = WitnessesOf(damagedWingman);
    // The coin is tossed only if there are witnesses. In company, then, about half of these shouts
    // are warnings from another pilot, and the rest are the hurt wingman's own cry, provided that
    // he still has health.
    if (!witnesses.empty() && TossCoin()) Shout(VOCALS_WARNING_ID, GetRandomWingman(witnesses));
    else if (damagedWingman->healthHandler->hp > 0) Shout(VOCALS_OUCH_ID, damagedWingman);
}

void SoundFxHandler::VocalsEnemyKilled(Wingman* shooter, bool forced) {
    if (!HasMindForTalk(shooter) || !(forced || MayShout(VOCALS_CHANCE_ENEMY_KILLED))) return;
    if (std::exchange(lastRandomVocalSpeaker, shooter->wingmanName) != shooter->wingmanName)
        PlayRandomVocal(enemyKilledLines, shooter->GetWingmanName(), shooter->object);
}

void SoundFxHandler::VocalsCritDealed(Wingman* shooter, bool forced) {
    if (!HasMindForTalk(shooter) || !(forced || MayShout(VOCALS_CHANCE_CRIT))) return;
    // The shooter speaks, but only if another fit wingman is on the screen. As
    // lastRandomVocalSpeaker is neither read nor set here, the same pilot may cheer several times
    // in a row.
    if (!WitnessesOf(shooter).empty()) PlayRandomVocal(criticalHitLines, shooter->GetWingmanName(), shooter->object);
}

// WitnessesOf leaves out the revived wingman, so the greeting comes from one of the others. If
// none is on the screen, nothing is said, even when forced.
void SoundFxHandler::VocalsWelcomeAfterRevive(Wingman* revivedWingman, bool forced) {
    if (forced || (currentRandomVocalsPauseTimer <= 0 && MayShout(VOCALS_CHANCE_AFTER_REVIVE)))
        Shout(VOCALS_REVIVE_ID, GetRandomWingman(WitnessesOf(revivedWingman)));
}

void SoundFxHandler::VocalsEnemiesIncoming(int directionOClock, bool forced) {
    // A direction without a line, such as 3, stays silent even when forced. The speaker comes from
    // FitWingmen and so need not be on the screen.
    const std::optional<int> line = LineForDirection(directionOClock);
    if (line && (forced || MayShout(1))) Shout(*line, GetRandomWingman(FitWingmen()));
}

} // namespace Vask
