#pragma once

#include "engine/content/Data.h"

#include <string>
#include <vector>

/// A scene below the project's folder, or any other asset below the base game's resources.
struct TestResource {
    std::string path;
    std::string type;
    engine::Data data;
};

struct TestBundle {
    std::string name;
    std::vector<TestResource> resources;
};

/// Makes these bundles the game's content. The axis campaign is there too, and empty.
void WriteContent(const std::vector<TestBundle>& bundles);
/// Makes these resources the whole content, and opens it.
void OpenResources(const std::vector<TestResource>& resources);
