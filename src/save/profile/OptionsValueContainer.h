#pragma once

#include "core/types/InputTypes.h"
#include "core/types/SaveTypes.h"
#include "engine/object/Event.h"

namespace Vask {

/// What players have chosen in the options. To change a setting, call its setter, which puts it into effect at once;
/// the fields are only for reading. A copy starts without listeners.
class OptionsValueContainer {
public:
    // Decibels.
    float m_MasterVolume = 0;
    float m_MusicVolume = 0;
    float m_SfxAndVocalsVolume = 0;             // in spite of the name, only of effects
    float m_VocalsVolume = 0;
    float m_ResetMasterVolume = 100;            // saved, but not used: m_MasterVolume at loading, or when sound was switched off

    bool m_SoundToggle = true;
    bool m_VibrationToggle = true;
    GUI_SCALE m_GuiScaleHandheld = GUI_SCALE::LARGE;
    GUI_SCALE m_GuiScaleConsole = GUI_SCALE::DEFAULT;
    GUI_SCALE m_GuiScale = GUI_SCALE::DEFAULT;  // the one that the HUD uses; the two above are only saved
    bool m_ShowBuffbar = true;
    bool m_ShowHealthCircle = true;
    Languages internalLanguae = Languages::ENGLISH;     // GlobalController::ChangeLanguage puts it into effect
    InputStyles m_SelectedInputStyle = InputStyles::DIRECT;
    bool m_UseVirtualJoystick = false;
    bool m_ShootAlignmentRight = true;          // the fire button is on the right
    float m_PlayerOffset = 0.75f;               // units that the aircraft keeps above the finger
    float m_VirtualJoystickSensitivity = 1;

    // 0 and above is full volume; below -15 for effects, or -20 for the others, is silence.
    void SetMasterVolume(float decibels);
    void SetMusicVolume(float decibels);
    void SetSfxAndVocalsVolume(float decibels);
    void SetVocalsVolume(float decibels);
    void SetSoundToggle(bool isOn);
    void SetVibrationToggle(bool isOn);
    void SetGuiScale(GUI_SCALE scale);
    void SetShowBuffbar(bool isShown);
    void SetShowHealthCircle(bool isShown);
    void SetSelectedInputStyle(InputStyles style);
    void SetUseVirtualJoystick(bool use);
    void SetShootAlignmentRight(bool isRight);
    void SetPlayerOffset(float offset);
    void SetVirtualJoystickSensitivity(float sensitivity);

    // Raised before the value is stored.
    engine::Event<bool> OnToggleAudio;
    engine::Event<InputStyles> OnJoystickTypeChanged;
    engine::Event<bool> OnMovementChanged;              // whether the virtual joystick is used
    engine::Event<bool> OnShootAlignmentChanged;
    // Raised after the value is stored.
    engine::Event<float> OnPlayerOffsetChanged;
    engine::Event<float> OnVirtualJoystickSensitivityChanged;
    engine::Event<GUI_SCALE> OnGuiScaleChanged;         // the HUD listens to this one and the next two
    engine::Event<bool> OnShowBuffbarChanged;
    engine::Event<bool> OnShowHealthCircleChanged;

    /// Puts the settings for sound and vibration into effect. Called when the player's profile has been loaded, but not for a
    /// new profile; just reading a save changes nothing.
    void Initialize();

    void OnAfterDeserialize();
};

} // namespace Vask
