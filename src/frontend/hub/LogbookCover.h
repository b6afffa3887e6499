#pragma once

#include "core/types/ComponentTypes.h"

namespace Vask {

/// What lies beside the logbook's tags until one of them is open.
class LogbookCover : public Component {
public:
    float seconds = 0.25f;      // to come or go
    float rise = 40;            // canvas units on the way

    void OnCreate() override { Show(); }
    void Tick() override;

private:
    void Show() const;

    float part = 0;             // 1 when it is there
};

} // namespace Vask
