#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// The book beside the tags of the logbook (MenuType::HELP), shown while no tag is open.
class LogbookCover : public Component {
public:
    float seconds = 0.25f;      // to fade in or out
    float rise = 40;            // canvas units that the book rises while it fades in

    void OnCreate() override { Show(); }
    void Tick() override;

private:
    void Show() const;

    float part = 0;             // 0 hidden, 1 shown
};

} // namespace Vask
