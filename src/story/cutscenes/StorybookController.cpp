#include "story/cutscenes/StorybookController.h"

#include "core/time/VaskTime.h"
#include "engine/object/Fields.h"

namespace Vask {

FIELDS(StorybookController, Component)

void StorybookController::PauseStoryBook(bool pause) {
    storyBookIsPaused = pause;
    VaskTime::SetPause(pause);
}

} // namespace Vask
