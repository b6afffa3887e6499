#pragma once

/// Opens what pictures are drawn on, seen by nobody; false where there is no OpenGL ES. It stays open until the program
/// ends: drivers lose a little memory when they are closed.
bool OpenHiddenScreen();
