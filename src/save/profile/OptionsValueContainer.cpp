/*
 * Keeps a player's settings and passes each change on, to the audio mixer, to the vibration or to
 * the listeners of an event. Loading has two steps: OnAfterDeserialize only repairs the stored
 * values, and Initialize later sends those for sound and vibration through their setters. The
 * master volume depends on the sound toggle, so both of their setters write to the mixer's
 * "Master".
 */
#include "save/profile/OptionsValueContainer.h"

#include "core/constants/Player.h"
#include "engine/object/Fields.h"
#include "engine/sound/AudioMixer.h"
#include "flow/game/GlobalController.h"
#include "input/vibration/VibrationManager.h"

#include <algorithm>

namespace Vask {

FIELDS(OptionsValueContainer, void, m_MasterVolume, m_MusicVolume, m_SfxAndVocalsVolume, m_VocalsVolume,
       m_ResetMasterVolume, m_SoundToggle, m_VibrationToggle, m_GuiScaleHandheld, m_GuiScaleConsole, m_GuiScale,
       m_ShowBuffbar, m_ShowHealthCircle, internalLanguae, m_SelectedInputStyle, m_UseVirtualJoystick,
       m_ShootAlignmentRight, m_PlayerOffset, m_VirtualJoystickSensitivity)

namespace {

constexpr float silence = -80;

// The quietest volumes in decibels. Anything below becomes silence.
constexpr float leastMusic = -20;
constexpr float leastSfx = -15;
constexpr float leastVocals = -20;

// With a least of -20, -15 stays, -21 becomes -80, and 3 becomes -0.001. NaN fails both
// comparisons and becomes silence. Limiting a result again leaves it as it is, so Initialize can
// pass stored values through the setters.
float Limited(float decibels, float least) {
    if (decibels >= 0) return -0.001f;
    return decibels >= least ? decibels : silence;
}

// Without a controller or its mixer nothing is set. The stored volume then takes effect only when
// a setter or Initialize runs again.
void SetMixer(std::initializer_list<std::string_view> names, float decibels) {
    Ref global = GlobalController::Instance();
    if (!global || !global->realAudioMixer) return;
    for (std::string_view name : names) global->realAudioMixer->Set(name, decibels);
}

// Replaces a value outside the range instead of moving it to the nearest end. NaN is replaced too.
float Within(float value, float least, float most, float otherwise) { return value >= least && value <= most ? value : otherwise; }

} // namespace

void OptionsValueContainer::SetMasterVolume(float decibels) {
    m_MasterVolume = Limited(decibels, leastMusic);
    // While sound is off the new volume is only stored, or it would end the silence.
    // SetSoundToggle applies it later.
    if (m_SoundToggle) SetMixer({"Master"}, m_MasterVolume);
}

void OptionsValueContainer::SetMusicVolume(float decibels) {
    m_MusicVolume = Limited(decibels, leastMusic);
    SetMixer({"OptionsMusic_0", "OptionsMusic_1", "OptionsMusic_2"}, m_MusicVolume);
}

void OptionsValueContainer::SetSfxAndVocalsVolume(float decibels) {
    m_SfxAndVocalsVolume = Limited(decibels, leastSfx);
    SetMixer({"OptionsSfx_0", "OptionsSfx_1", "OptionsSfx_2"}, m_SfxAndVocalsVolume);
}

void OptionsValueContainer::SetVocalsVolume(float decibels) {
    m_VocalsVolume = Limited(decibels, leastVocals);
    SetMixer({"OptionsVocals_0"}, m_VocalsVolume);
}

void OptionsValueContainer::SetSoundToggle(bool isOn) {
    if (!isOn) m_ResetMasterVolume = m_MasterVolume;
    OnToggleAudio(isOn);
    // Silence goes only to the mixer. m_MasterVolume keeps the chosen volume, so switching sound
    // on again brings it back.
    SetMixer({"Master"}, isOn ? m_MasterVolume : silence);
    m_SoundToggle = isOn;
}

void OptionsValueContainer::SetVibrationToggle(bool isOn) {
    VibrationManager::SetVibrationStrength(isOn ? 1 : 0);
    m_VibrationToggle = isOn;
}

// The assignment inside the argument stores the value first, so listeners can already read the new
// one from the field. These three events are raised even if nothing has changed.
void OptionsValueContainer::SetGuiScale(GUI_SCALE scale) { OnGuiScaleChanged(m_GuiScale = scale); }
void OptionsValueContainer::SetShowBuffbar(bool isShown) { OnShowBuffbarChanged(m_ShowBuffbar = isShown); }
void OptionsValueContainer::SetShowHealthCircle(bool isShown) { OnShowHealthCircleChanged(m_ShowHealthCircle = isShown); }

void OptionsValueContainer::SetSelectedInputStyle(InputStyles style) {
    // Without a change there is no event, unlike in the next two setters, which always raise
    // theirs.
    if (style == m_SelectedInputStyle) return;
    OnJoystickTypeChanged(style);
    m_SelectedInputStyle = style;
}

void OptionsValueContainer::SetUseVirtualJoystick(bool use) {
    OnMovementChanged(use);
    m_UseVirtualJoystick = use;
}

void OptionsValueContainer::SetShootAlignmentRight(bool isRight) {
    OnShootAlignmentChanged(isRight);
    m_ShootAlignmentRight = isRight;
}

void OptionsValueContainer::SetPlayerOffset(float offset) {
    // `exchange` stores the new offset and returns the old one for the comparison.
    if (std::exchange(m_PlayerOffset, offset) != offset) OnPlayerOffsetChanged(offset);
}

void OptionsValueContainer::SetVirtualJoystickSensitivity(float sensitivity) {
    if (std::exchange(m_VirtualJoystickSensitivity, sensitivity) != sensitivity) OnVirtualJoystickSensitivityChanged(sensitivity);
}

void OptionsValueContainer::Initialize() {
    m_ResetMasterVolume = m_MasterVolume;
    SetMusicVolume(m_MusicVolume);
    SetSfxAndVocalsVolume(m_SfxAndVocalsVolume);
    SetVocalsVolume(m_VocalsVolume);
    // Also brings the master volume to the mixer, or silence if sound is off, so SetMasterVolume
    // need not be called here.
    SetSoundToggle(m_SoundToggle);
    SetVibrationToggle(m_VibrationToggle);
}

// Writes to the fields directly and not through the setters, so that reading a save neither
// touches the mixer nor raises events.
void OptionsValueContainer::OnAfterDeserialize() {
    m_MasterVolume = Limited(m_MasterVolume, leastMusic);
    m_MusicVolume = Limited(m_MusicVolume, leastMusic);
    m_SfxAndVocalsVolume = Limited(m_SfxAndVocalsVolume, leastSfx);
    m_VocalsVolume = Limited(m_VocalsVolume, leastVocals);
    using namespace GameConstants::Player;
    m_PlayerOffset = Within(m_PlayerOffset, MINIMUM_POSITION_OFFSET, MAXIMUM_POSITION_OFFSET, 0.75f);
    m_VirtualJoystickSensitivity =
        Within(m_VirtualJoystickSensitivity, MINIMUM_JOYSTICK_SENSITIVITY, MAXIMUM_JOYSTICK_SENSITIVITY, 1);
}

} // namespace Vask
