/*
 * Holds the picture's size, which starts as 1280 x 720.
 */
#include "engine/draw/Screen.h"

namespace engine {

int Screen::width = 1280;
int Screen::height = 720;

} // namespace engine
