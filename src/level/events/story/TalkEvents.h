#pragma once

#include "database/events/EventData_Story.h"
#include "level/timeline/LevelEvent.h"

namespace Vask {

class ScreenCharacterIntroduction;
class ScrollingText;

/// Queues a line in the dialogue box, and is over at once.
class Event_Dialogue : public LevelEventOf<EventData_Dialogue> {
protected:
    void Begin() override;

private:
    const CharacterData* FindSpeaker() const;
};

/// Opens a page of a comic, shows one of the page's panels, or hides the page.
class Event_ComicStrip : public LevelEventOf<EventData_ComicStrip> {
protected:
    void Begin() override;
};

class Event_CharacterIntroduction : public LevelEventOf<EventData_CharacterIntroduction> {
protected:
    void Begin() override;
    void FinishEvent() override;
    void GiveBack() override;

private:
    Ref<ScreenCharacterIntroduction> charScreen;        // null once the event is over
};

class Event_ScrollText : public LevelEventOf<EventData_ScrollText> {
protected:
    void Begin() override;
    void FinishEvent() override;
    void GiveBack() override;

private:
    Ref<ScrollingText> currentScrollText;
};

} // namespace Vask
