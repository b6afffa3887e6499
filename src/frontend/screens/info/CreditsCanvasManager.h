#pragma once

#include "frontend/widgets/CanvasManager.h"

namespace Vask {

class ScrollingText;

/// Who made the game, and with what. The screen closes by itself at the end.
class CreditsCanvasManager : public CanvasManager {
public:
    Ref<ScrollingText> scrollText;
    float duration = 90;                // seconds for the whole text; the screen closes 4 seconds earlier
    float offset = 1.5f;                // seconds of scrolling that are skipped at the beginning

    void Initialize(bool forceReinitialize, const MenuTagReference* tagReference) override;
    void TransitionIn(bool withMenuTags) override;
    void TransitionOut(const Elements& ignoreElements) override;

private:
    Routine CloseAtTheEnd();

    RoutineHandle timerRoutine;
};

} // namespace Vask
