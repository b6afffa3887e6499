#pragma once

namespace Vask {

/// Gives the classes their places within a frame. Once, before the first scene opens.
void SetFrameOrder();

} // namespace Vask
