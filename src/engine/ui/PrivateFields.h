#pragma once

#include "engine/object/Fields.h"

/// Lets scenes and templates set private members of a class, as FIELDS does for public ones. The class declares
/// `struct Content;`, and its source file says, below the line with FIELDS:
/// PRIVATE_FIELDS(Slider, minValue, maxValue)
#define PRIVATE_FIELDS(Class, ...)                                                                             \
    _Pragma("GCC diagnostic push") _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"")                    \
    struct Class::Content {                                                                                    \
        static void Add(::engine::ClassInfo& info) {                                                           \
            ::engine::detail::AddFields(info, {ENGINE_FOR_EACH(ENGINE_FIELD, Class, __VA_ARGS__)});            \
        }                                                                                                      \
        static const ::engine::detail::Registration registration;                                              \
    };                                                                                                         \
    const ::engine::detail::Registration Class::Content::registration(typeid(Class), &Class::Content::Add);    \
    _Pragma("GCC diagnostic pop")
