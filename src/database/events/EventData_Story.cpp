/*
 * Sets out the members of the records for cutscenes, dialogues, strips, texts, fades and the HUD.
 * Names stand without their types, so a list such as modifiedActorNr and a single value such as
 * slowMoTime look alike; the header tells which is which. Some names, such as chapterNumber, also
 * occur in records elsewhere, but each list belongs to the type named first in it.
 */
#include "database/events/EventData_Story.h"

#include "engine/object/Fields.h"

namespace Vask {

// usesFlexiTime, which the constructor of EventData_Cutscene turns on, is not in this list because
// it belongs to EventData and is listed there.
FIELDS(EventData_Cutscene, EventData, cutsceneObject, cutsceneObjectIdentity, displayedCutsceneName, slowMoModifier,
       slowMoTime, originalCutsceneDuration, durationLocked, useIdleMotions, resetWingmanAtEnd, modifiedActorCount,
       modifiedActorNr, modifiedActorType, wingmanActorNames, teleportModifiedActor, altitudeEnum, cutscenePosition,
       cutsceneOffset, actorScale, animSpeedMod, scaleMod, waitForLastCutscene, ignoreExecution)
FIELDS(EventData_CinematicBars, EventData, showBars, allowSkipping, coverFullScreen, hidePlayerOutlines,
       hidePlayerCircle, useFixMapPositionAfterSkip, mapSkipTargetY, restoreHud)
FIELDS(EventData_Dialogue, EventData, campaign, characterDataGUID, chapterNumber, episodeNumber, portraitPosition,
       dialogueEntryPosition, textMakro, textMakroString, textParameter, makroDefinitions, speakerIdentity, showPreview,
       useRandomWingmanCharacter, isGeneralText, showSpeakerFx, hiddenSpeaker, playRadioSfx, portraitExpression,
       transmissionFail, crowTransmission, loadSound, dialogueVocalDuration, dialogueVocalDelay)
FIELDS(EventData_CharacterIntroduction, EventData, characterDataGUID, rightSide, leftNameShown, rightNameShown,
       greyValue, spotLight, spotLightOffset, characterAltitude, asBoss, asZoomIntro)
FIELDS(EventData_ComicStrip, EventData, stripEventType, stripIndex, stripPrefabPath, stripAnimTrigger, backgroundColor,
       focusFirstImage, fadeDuration, lightMovementDuration, hideOthers, lightAlpha)
FIELDS(EventData_ScrollText, EventData, selectedScrollTextID, selectedScrollTextName)
FIELDS(EventData_ScreenFade, EventData, fadeOriginColor, fadeTargetColor, fadeOutColor, setFadeOutColor, stayFaded,
       fadeInAndOut, dirtyPreviewGamestateChange, coverOnlyBG, setOriginColor)
FIELDS(EventData_GameplayScreenFade, EventData, targetColor)
FIELDS(EventData_ShowHUD, EventData, showHud, skillsEnabled, hudType, specificDisplayGroup, excludedDisplayGroups,
       specificButtonGroup, useOnlyAlpha, includeGlassCracks)

} // namespace Vask
