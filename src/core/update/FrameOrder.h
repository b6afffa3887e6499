#pragma once

namespace Vask {

/// Sets the order in which classes tick within a frame. Called once, before the first scene opens.
void SetFrameOrder();

} // namespace Vask
