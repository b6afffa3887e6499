#pragma once

/// Opens an invisible OpenGL ES screen to draw pictures on; false where there is no OpenGL ES. It stays open until the program
/// ends, because drivers lose a little memory when they close it.
bool OpenHiddenScreen();
