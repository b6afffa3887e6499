#pragma once

#include "packer/Item.h"
#include "packer/Translations.h"

#include <span>

namespace packer {

class Survey;

/// Reads assets as the game does, and reports what is wrong. References in their data become whole paths or GUIDs.
class Checker {
public:
    Checker(Items& items, engine::Problems& problems) : items(items), translations(items), problems(problems) {}

    engine::Problems* lacking = nullptr;    // if set, it gets the fields that database/Needs.h demands and records leave out
    Survey* survey = nullptr;               // if set, it notes what the content uses

    void Check(Item& item);

private:
    void CheckScene(Item& item);
    void CheckObjects(Item& item, std::span<const engine::Data> objects);
    void CheckFields(Item& item);
    Survey* SurveyOf(const Item& item) const;

    Items& items;
    Translations translations;
    engine::Problems& problems;
};

} // namespace packer
