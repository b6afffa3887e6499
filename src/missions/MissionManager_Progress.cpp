/*
 * Turns a mission's progress reports into the label on the indicator and into spoken lines. Each
 * SetMissionProgress overload fills missionProgressInfo and goes through UpdateMissionLabel, which
 * writes the label and, from the second report on, calls TriggerDialogues. The overloads share
 * that one record, so parts that one of them does not set keep their last text. Reports need
 * missionIndicator, so they can start only once the set-up has assigned it.
 */
#include "missions/MissionManager.h"

#include "engine/base/Text.h"
#include "flow/game/GameController.h"
#include "hud/HUDManager.h"
#include "hud/indicators/HUD_MissionIndicator.h"
#include "level/timeline/EventDataPreloader.h"
#include "missions/Mission.h"
#include "story/dialogue/DialogueBox.h"

namespace Vask {

using ProgressForm = MissionProgressInfo::ProgressInfoType;

// Cuts off the fraction, so 0.999 gives 99 and not 100.
static int WholePercents(float part) { return int(part * 100); }

// ---- reports

void MissionManager::SetMissionProgress(int done, int required) {
    MissionProgressInfo& info = missionProgressInfo;
    info.progressInfoType = ProgressForm::Amount;
    info.currentValue = float(done);
    info.targetValue = float(required);
    info.labelProgress1 = std::to_string(done);
    info.labelSeparator = "/";
    info.labelProgress2 = std::to_string(required);
    UpdateMissionLabel(false);
}

void MissionManager::SetMissionProgress(int done, int required, float blinkingRate) {
    SetMissionProgress(done, required);
    if (blinkingRate >= 0) missionIndicator->TriggerBlinkingMode(blinkingRate);
}

void MissionManager::SetMissionProgress(float percent) {
    MissionProgressInfo& info = missionProgressInfo;
    info.progressInfoType = ProgressForm::Percent;
    info.currentValue = percent;
    info.targetValue = 1;
    info.labelPrefix.clear();
    info.labelProgress1 = std::to_string(WholePercents(percent));
    info.labelSuffix = " %";
    UpdateMissionLabel(false);
}

void MissionManager::SetMissionProgress(int distance, bool countUp, float blinkingFrequency) {
    MissionProgressInfo& info = missionProgressInfo;
    info.progressInfoType = ProgressForm::Distance;
    info.currentValue = float(distance);
    info.targetValue = 0;
    // The minus is added to positive distances only: 120 reads "-120m", 0 reads "0m", and a
    // negative number brings its own sign.
    info.labelPrefix = distance < 1 ? "" : "-";
    info.labelProgress1 = std::to_string(distance);
    info.labelSuffix = "m";
    UpdateMissionLabel(countUp);
    if (blinkingFrequency >= 0) missionIndicator->TriggerBlinkingMode(blinkingFrequency);
}

void MissionManager::SetMissionProgress(std::string currentLabel, float blinkingRate) {
    // Leaves currentValue alone, so this report checks the dialogues against the last number that
    // was set.
    missionProgressInfo.progressInfoType = ProgressForm::Text;
    missionProgressInfo.labelProgress1 = std::move(currentLabel);
    UpdateMissionLabel(false);
    if (blinkingRate > 0) missionIndicator->TriggerBlinkingMode(blinkingRate);
}

// ---- the label

void MissionManager::UpdateMissionLabel(bool countUp) {
    const MissionProgressInfo& info = missionProgressInfo;
    // Sizes are compared without their sign. With the label at 0 and a distance of 3, three calls
    // step it to 1, 2 and 3. If the progress is closer to zero than the label, the label jumps to
    // it at once.
    const bool lagsBehind = countUp && std::abs(missionLabelValue) < std::abs(info.currentValue);
    missionLabelValue = lagsBehind ? missionLabelValue + glm::sign(info.currentValue) : info.currentValue;
    missionIndicator->SetMissionProgress(lagsBehind ? GetMissionLabel(int(missionLabelValue)) : GetMissionLabel(false));
    // The exchange returns the old flag, so the first report only sets it. The dialogues get the
    // real progress, not the number of a label that lags behind.
    if (std::exchange(mayTriggerDialogues, true)) TriggerDialogues(info.currentValue);
}

int MissionManager::GetMissionValue() const {
    const MissionProgressInfo& info = missionProgressInfo;
    return info.progressInfoType == ProgressForm::Percent ? WholePercents(info.currentValue) : int(info.currentValue);
}

std::string MissionManager::GetMissionLabel(bool initialLabel) const {
    return initialLabel ? initialMissionProgressString : missionProgressInfo.LabelWith(missionProgressInfo.labelProgress1);
}

std::string MissionManager::GetMissionLabel(int currentProgress) const { return missionProgressInfo.LabelWith(std::to_string(currentProgress)); }

// ---- talk

static bool IsLineDue(MissionType kind, float value, float trigger) {
    // A Defense line with a trigger of 0.5 is due at 0.5 and below, a Drop line with a trigger of
    // 3 at 3 and above. AceFight lines are never due here.
    if (kind == MissionType::Defense || kind == MissionType::Survival) return value <= trigger;       // these show health, which falls
    return kind != MissionType::AceFight && value >= trigger;
}

void MissionManager::Speak(const MissionData::DialogueObject& line) {
    const CharacterData* speaker = EventDataPreloader::Instance()->GetCharacterData(line.characterIdentity);
    if (!speaker) return engine::LogError("Nobody says ", line.dialogueMakro, ": there is no character ", line.characterIdentity);
    GameController::Instance()->hudManager->dialogueBox->EnqueueDialogue(*speaker, {
        .textMakro = line.dialogueMakro,
        .duration = line.dialogueDuration,
        .entryPosition = DialogueBoxDirection::BOTTOM,
        .portraitPos = line.dialoguePortraitPosition,
        .showSpeakerFx = false,
        .transmissionFail = line.characterIdentity == CharacterIdentity::RADIO,
        .crowTransmission = line.characterIdentity == CharacterIdentity::CROWS,
    });
}

void MissionManager::TriggerDialogues(float missionValue) {
    if (!currentMission) return;
    auto& lines = currentMission->missionDialogues;
    for (auto line = lines.begin(); line != lines.end();) {
        const bool isDue = !line->dialogueMakro.empty() && IsLineDue(currentMission->missionType, missionValue, line->progressTrigger);
        if (isDue) Speak(*line);
        // After erase, the iterator already stands on the next line. If a rising progress jumps
        // from 0 to 4 with triggers at 1, 3 and 5, the first two lines are spoken in list order
        // and the third stays for later.
        line = isDue ? lines.erase(line) : line + 1;
    }
}

} // namespace Vask
