#pragma once

#include "engine/content/Data.h"

#include <string>
#include <vector>

/// An asset below the base game's resources.
struct TestResource {
    std::string path;
    std::string type;
    engine::Data data;
};

/// Content that has nothing but these. The axis campaign is there too, and empty.
void OpenResources(const std::vector<TestResource>& resources);
