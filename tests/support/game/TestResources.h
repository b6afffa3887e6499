#pragma once

#include "engine/content/Data.h"

#include <string>
#include <vector>

/// An asset of any kind. The path of a scene counts from Assets/, that of any other asset from Assets/Resource/.
struct TestResource {
    std::string path;
    std::string type;
    engine::Data data;
};

struct TestBundle {
    std::string name;
    std::vector<TestResource> resources;
};

/// Makes these bundles the game's content, together with an empty bundle for the axis campaign.
void WriteContent(const std::vector<TestBundle>& bundles);
/// Makes these resources the whole content, and opens it.
void OpenResources(const std::vector<TestResource>& resources);
