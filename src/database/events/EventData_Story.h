/*
 * Holds what the story events show and how they cover the screen. The records are data with
 * defaults, except that the cutscene record has a constructor which makes the timeline wait. Such
 * a record keeps AllowLevelExecution at false until conditionsForLevelExecutionAreMet is set; the
 * others let the countdown run unless usesFlexiTime is set in them.
 */
#pragma once

#include "core/types/CoreTypes.h"
#include "core/types/DatabaseTypes.h"
#include "core/types/HudTypes.h"
#include "core/types/LevelTypes.h"
#include "core/types/StoryTypes.h"
#include "core/types/WorldTypes.h"
#include "database/events/EventData.h"

#include <string>
#include <vector>

namespace Vask {

// Events that tell the story, in cutscenes, dialogues, pictures and texts, and that cover or clear the screen for it.

class CharacterData;
class CutsceneData;
class ScrollingText;

struct EventData_Cutscene : EventData {
    int cutsceneObject = 0;
    Guid<CutsceneData> cutsceneObjectIdentity;
    std::string displayedCutsceneName;
    float slowMoModifier = 1;
    float slowMoTime = 0;
    float originalCutsceneDuration = 1;
    bool durationLocked = false;
    bool useIdleMotions = true;
    bool resetWingmanAtEnd = false;
    // This count does not size the lists after it. With a count of 2 and only one entry in
    // modifiedActorType, index 1 would be out of range, so compare with the size of each list.
    int modifiedActorCount = 0;
    std::vector<int> modifiedActorNr;
    std::vector<ToActorType> modifiedActorType;
    std::vector<WINGMAN_NAME> wingmanActorNames;
    // vector<bool> is a special case in the standard library: element access gives a proxy object,
    // not a bool&. Code that takes references or pointers to the elements of the other lists does
    // not work on this one.
    std::vector<bool> teleportModifiedActor;
    ALTITUDE_ENUM altitudeEnum = ALTITUDE_ENUM::HIGH;
    CUTSCENE_POSITION cutscenePosition = CUTSCENE_POSITION::SKY;
    Vec2 cutsceneOffset;
    std::vector<float> actorScale;
    float animSpeedMod = 1;
    float scaleMod = 1;
    bool waitForLastCutscene = false;
    bool ignoreExecution = false;

    // Done in the constructor because a derived struct cannot give a member of its base a new
    // default initializer. A fresh cutscene record therefore holds the timeline, with no need for
    // the content to ask for it.
    EventData_Cutscene() { usesFlexiTime = true; }
};

struct EventData_CinematicBars : EventData {
    bool showBars = true;
    bool allowSkipping = true;
    bool coverFullScreen = false;
    bool hidePlayerOutlines = false;
    bool hidePlayerCircle = true;
    bool useFixMapPositionAfterSkip = false;
    float mapSkipTargetY = 0;
    bool restoreHud = true;
};

struct EventData_Dialogue : EventData {
    CampaignFaction campaign = CampaignFaction::ALLIES;
    Guid<CharacterData> characterDataGUID;
    // Starts at -1, while the member of the same name in EventData_LevelStart starts at 1.
    int chapterNumber = -1;
    int episodeNumber = 0;
    PortraitPosition portraitPosition = PortraitPosition::LEFT;
    DialogueBoxDirection dialogueEntryPosition = DialogueBoxDirection::BOTTOM;
    int textMakro = 0;
    TextKey textMakroString;
    std::string textParameter;
    std::vector<std::string> makroDefinitions;
    CharacterIdentity speakerIdentity = CharacterIdentity::ALLIES_DORRAN_QUILL;
    bool showPreview = false;
    bool useRandomWingmanCharacter = false;
    bool isGeneralText = false;
    bool showSpeakerFx = true;
    bool hiddenSpeaker = false;
    bool playRadioSfx = true;
    PortraitExpression portraitExpression = PortraitExpression::DEFAULT;
    bool transmissionFail = false;
    bool crowTransmission = false;
    bool loadSound = false;
    float dialogueVocalDuration = 0;
    float dialogueVocalDelay = 0;
};

struct EventData_CharacterIntroduction : EventData {
    Guid<CharacterData> characterDataGUID;
    bool rightSide = true;
    std::string leftNameShown;
    std::string rightNameShown;
    // Negative by default, so do not clamp it to a range of 0 to 1.
    float greyValue = -0.2f;
    bool spotLight = true;
    Vec2 spotLightOffset;
    ALTITUDE_ENUM characterAltitude = ALTITUDE_ENUM::HIGH;
    bool asBoss = false;
    bool asZoomIntro = false;
};

struct EventData_ComicStrip : EventData {
    ComicStripEventType stripEventType = ComicStripEventType::INITIALIZE;
    int stripIndex = 0;
    // A fresh record already points to one particular strip, so a forgotten path cannot be found
    // by testing for an empty string.
    std::string stripPrefabPath = "ComicStrips/ComicStrip_PrisonBreak";
    std::string stripAnimTrigger;
    Color backgroundColor;
    bool focusFirstImage = false;
    float fadeDuration = 2;
    float lightMovementDuration = 1;
    bool hideOthers = false;
    float lightAlpha = 1;
};

struct EventData_ScrollText : EventData {
    Guid<ScrollingText> selectedScrollTextID;       // a text in GlobalData
    std::string selectedScrollTextName;
};

struct EventData_ScreenFade : EventData {
    Color fadeOriginColor{0, 0, 0, 0};
    // Only the fourth component differs from fadeOriginColor by default, 1 against 0. fadeOutColor
    // starts out equal to the origin.
    Color fadeTargetColor{0, 0, 0, 1};
    Color fadeOutColor{0, 0, 0, 0};
    bool setFadeOutColor = false;
    bool stayFaded = true;
    bool fadeInAndOut = false;
    bool dirtyPreviewGamestateChange = false;
    bool coverOnlyBG = false;
    bool setOriginColor = true;
};

struct EventData_GameplayScreenFade : EventData {
    // All four components are 0, whereas the target of EventData_ScreenFade has 1 as its fourth.
    Color targetColor{0, 0, 0, 0};
};

struct EventData_ShowHUD : EventData {
    bool showHud = true;
    // On by default, unlike the member of the same name in EventData_SkillToggle.
    bool skillsEnabled = true;
    HudType hudType = HudType::ALL;
    TopDisplayGroup specificDisplayGroup = TopDisplayGroup::INGAMEHUD;
    std::vector<TopDisplayGroup> excludedDisplayGroups;
    ButtonGroup specificButtonGroup = ButtonGroup::GAMEPLAY;
    bool useOnlyAlpha = false;
    bool includeGlassCracks = true;
};

} // namespace Vask
