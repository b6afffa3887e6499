#pragma once

#include "engine/draw/Texture.h"

#include <string>
#include <vector>

/// Writes an MP4 file of 64 × 32 pixels and 20 pictures a second that shows each colour for a second, with a tone.
bool MakeVideo(const std::string& file, const std::vector<engine::Pixel>& colors);
