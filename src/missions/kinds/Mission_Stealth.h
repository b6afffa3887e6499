#pragma once

#include "audio/HeldSound.h"
#include "core/types/UnitTypes.h"
#include "engine/base/BlockCount.h"
#include "missions/Mission.h"

namespace Vask {

class DamageInfo;
class SpecialInterestObject;
class Wingman;

/// The players get through without being seen. While the squad hides, nobody shoots and no skill works. A PlayerSpotter or any
/// hit raises an alarm, which reveals the squad for a while. With `allowedAlarms` alarms the mission is lost.
class Mission_Stealth : public Mission {
public:
    /// PAUSED: after an alarm, the squad hides again, and for a while cannot be seen or hurt.
    enum class AlarmState : std::uint8_t { INACTIVE, ACTIVE, PAUSED, FAILED, FINAL_ALARM };

    static constexpr Color STEALTH_COLOR{1, 1, 1, 0.5f};
    static constexpr Color ALARM_COLOR{1, 0, 0, 1};

    AlarmState alarmState = AlarmState::INACTIVE;
    int allowedAlarms = 0;
    int alarmsTriggered = 0;

    void Initialize(const MissionData& missionData) override;
    void RegisterCallbacks(bool listens) override;
    void DoUpdate() override;
    /// Hides the squad, or reveals it. Revealing looks and sounds like an alarm, but does not count as one. With
    /// `includeVisibility`, hidden aircraft also turn transparent, and revealed ones opaque again.
    void ToggleStealthMode(bool stealthmode, bool includeVisibility);

private:
    struct AffectedWingman {
        Ref<Wingman> wingman;
        int stealthId = -1;                     // number of the tint that makes the wingman transparent, -1 for none
    };

    void OnLevelLoaded();
    void OnPlayerSpottedByEnemy();
    void OnDamageAlarm(UnitType, UnitType, bool, DamageInfo* dmgInfo);
    void OnAlertReset() { ToggleStealthMode(true, true); }
    void OnLevelFinish();
    void ReportAlarms();
    void MissionFailed();
    void ChangeTo(AlarmState next);

    void Hide();
    void Reveal();
    void MissionUiAlarmTriggered() const;
    void ToggleWingmenVisibility(bool visible);
    void ToggleInvulnerability(bool enabled);
    void EndAlarmSound();
    void GiveBack();
    bool IsLost() const { return alarmState == AlarmState::FINAL_ALARM || alarmState == AlarmState::FAILED; }

    const MissionData_Stealth* record = nullptr;
    float alarmTimer = 0;                       // seconds since alarmState changed
    engine::Blocks hiding, pauseSafety;
    HeldSound alarmSound;
    std::vector<AffectedWingman> affectedWingmen;               // the squad, listed when it is first hidden or revealed
    std::vector<Ref<SpecialInterestObject>> mapToggleObjects;   // visible only while the squad does not hide
};

} // namespace Vask
