#pragma once

#include "engine/object/ClassInfo.h"

#include <string_view>

namespace engine {
class Asset;
}

/// Returns null if the open bundles have no asset of this type whose path ends with `name`, with or without its extension.
engine::Asset* FindByEndOfPath(std::string_view name, const std::type_info& type);

/// Puts YAML into the fields of a record, as an author of content would write it: with short forms, the names of other
/// records and the ends of paths. What it leaves out keeps its value, and a mistake in it fails the test.
void ReadAuthored(std::string_view yaml, const engine::ClassInfo& type, void* record);

template<class T>
T& ReadAuthored(std::string_view yaml, T& record) {
    ReadAuthored(yaml, engine::ClassInfo::Of<T>(), &record);
    return record;
}
