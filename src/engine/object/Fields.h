#pragma once

// For source files that use FIELDS, METHODS or FULL_NAME. Keep it out of headers: FIELDS needs the full definition of every
// field's type, while headers often only declare a type.

#include "engine/base/Curve.h"
#include "engine/base/Gradient.h"
#include "engine/base/Math.h"
#include "engine/base/MinMax.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/ClassInfo.h"
#include "engine/object/Component.h"
#include "engine/object/Enum.h"
#include "engine/object/ForEach.h"
#include "engine/object/Guid.h"

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>

namespace engine {

class Asset;

enum class FieldKind : std::uint8_t {
    Bool, Integer, Float, Double, String, Enum,
    Vec2, Vec3, Vec4, Quat, Rect, Color, Curve, Gradient, MinMaxCurve, MinMaxGradient,
    Reference,      // to an object or component of the same tree or scene, or of a template
    AssetReference,
    Record,         // a class with FIELDS of its own, by value
    List, Array, Map,
    Optional, Shared,
};

/// Describes a type of field, so that code can read, write and copy such fields without knowing their C++ type.
struct FieldType {
    FieldKind kind;
    bool isPlain;                   // copying its bytes copies it, and no reference is inside
    bool isSigned;
    std::uint32_t size;
    void (*copy)(void* to, const void* from);

    const EnumInfo& (*enumeration)();
    const ClassInfo& (*record)();   // the class of a Record
    const FieldType* (*element)();  // the type of a list's or array's items, a map's values, or what an Optional or Shared holds
    const FieldType* (*key)();      // the type of a map's keys

    std::size_t (*count)(const void* container);
    void (*resize)(void* container, std::size_t count);
    void* (*at)(void* container, std::size_t index);
    bool (*flag)(const void* list, std::size_t index);  // lists of bools have these in place of `at`
    void (*setFlag)(void* list, std::size_t index, bool value);
    using See = std::function<void(const void* key, void* value)>;
    void (*walk)(void* map, const See& see);
    void* (*insert)(void* map, const void* key);        // the value under this key, made if absent

    void* (*value)(void* holder);   // what an optional or shared_ptr holds, or null
    void* (*make)(void* holder);    // gives it a new value, and returns that
    void (*clear)(void* holder);    // empties an optional, a shared_ptr, a map or a reference
    // Only for a shared_ptr to a polymorphic class.
    void* (*makeOf)(void* holder, const ClassInfo& derived);
    const ClassInfo& (*classOf)(void*& value);      // the value's real class; moves `value` to the start of the whole object

    /// Aims a reference at `target`; null empties it. Returns false if `target` is null or of a wrong type.
    bool (*aim)(void* reference, Living* target);
    const std::type_info* target;   // the class of what a reference points to
    std::string_view names;         // of a Guid, the name of its record's class; of a TextKey, TextKey::kind; otherwise empty
};

template<class T>
const FieldType& FieldTypeOf();

/// What an animation clip or a button hands to a method.
struct Argument {
    double number = 0;
    std::string text;
};

namespace detail {

template<class T, template<class...> class Template>
constexpr bool isA = false;
template<template<class...> class Template, class... Args>
constexpr bool isA<Template<Args...>, Template> = true;
template<class T>
constexpr bool isArray = false;
template<class T, std::size_t N>
constexpr bool isArray<std::array<T, N>> = true;

template<class T>
constexpr FieldKind KindOf() {
    if constexpr (std::is_same_v<T, bool>) return FieldKind::Bool;
    else if constexpr (std::is_enum_v<T>) return FieldKind::Enum;
    else if constexpr (std::is_integral_v<T>) return FieldKind::Integer;
    else if constexpr (std::is_same_v<T, float>) return FieldKind::Float;
    else if constexpr (std::is_same_v<T, double>) return FieldKind::Double;
    else if constexpr (std::is_base_of_v<std::string, T>) return FieldKind::String;
    else if constexpr (std::is_same_v<T, Vec2>) return FieldKind::Vec2;
    else if constexpr (std::is_same_v<T, Vec3>) return FieldKind::Vec3;
    else if constexpr (std::is_same_v<T, Vec4>) return FieldKind::Vec4;
    else if constexpr (std::is_same_v<T, Quat>) return FieldKind::Quat;
    else if constexpr (std::is_same_v<T, Rect>) return FieldKind::Rect;
    else if constexpr (std::is_same_v<T, Color>) return FieldKind::Color;
    else if constexpr (std::is_same_v<T, Curve>) return FieldKind::Curve;
    else if constexpr (std::is_same_v<T, Gradient>) return FieldKind::Gradient;
    else if constexpr (std::is_same_v<T, MinMaxCurve>) return FieldKind::MinMaxCurve;
    else if constexpr (std::is_same_v<T, MinMaxGradient>) return FieldKind::MinMaxGradient;
    else if constexpr (isA<T, Ref>)
        return std::is_base_of_v<Asset, typename T::Target> ? FieldKind::AssetReference : FieldKind::Reference;
    else if constexpr (isA<T, std::vector>) return FieldKind::List;
    else if constexpr (isArray<T> || std::is_array_v<T>) return FieldKind::Array;
    else if constexpr (isA<T, OrderedMap>) return FieldKind::Map;
    else if constexpr (isA<T, std::optional>) return FieldKind::Optional;
    else if constexpr (isA<T, std::shared_ptr>) return FieldKind::Shared;
    else return FieldKind::Record;
}

template<class T>
constexpr FieldType Describe() {
    constexpr FieldKind kind = KindOf<T>();
    FieldType type{};
    type.kind = kind;
    type.size = sizeof(T);
    type.isPlain = std::is_trivially_copyable_v<T> && kind < FieldKind::Reference;
    type.copy = [](void* to, const void* from) {
        if constexpr (std::is_array_v<T>) std::copy(std::begin(*static_cast<const T*>(from)), std::end(*static_cast<const T*>(from)), std::begin(*static_cast<T*>(to)));
        else *static_cast<T*>(to) = *static_cast<const T*>(from);
    };
    if constexpr (isA<T, Guid>) type.names = ClassNameOf<typename T::Target>();
    if constexpr (std::is_same_v<T, TextKey>) type.names = TextKey::kind;
    if constexpr (kind == FieldKind::Integer) type.isSigned = std::is_signed_v<T>;
    if constexpr (kind == FieldKind::Enum) type.enumeration = &InfoOf<T>;
    if constexpr (kind == FieldKind::Record) type.record = &ClassInfo::Of<T>;
    if constexpr (kind == FieldKind::Reference || kind == FieldKind::AssetReference) {
        type.target = &typeid(typename T::Target);
        type.clear = [](void* reference) { *static_cast<T*>(reference) = nullptr; };
        type.aim = [](void* reference, Living* living) {
            auto* found = dynamic_cast<typename T::Target*>(living);
            if (found || !living) *static_cast<T*>(reference) = found;
            return found != nullptr;
        };
    }
    if constexpr (kind == FieldKind::List) {
        using Element = typename T::value_type;
        type.element = [] { return &FieldTypeOf<Element>(); };
        type.count = [](const void* list) { return static_cast<const T*>(list)->size(); };
        type.resize = [](void* list, std::size_t count) { static_cast<T*>(list)->resize(count); };
        if constexpr (std::is_same_v<Element, bool>) {
            type.flag = [](const void* list, std::size_t index) -> bool { return (*static_cast<const T*>(list))[index]; };
            type.setFlag = [](void* list, std::size_t index, bool value) { (*static_cast<T*>(list))[index] = value; };
        } else {
            type.at = [](void* list, std::size_t index) -> void* { return &(*static_cast<T*>(list))[index]; };
        }
    }
    if constexpr (kind == FieldKind::Array) {
        using Element = std::remove_reference_t<decltype(std::declval<T&>()[0])>;
        type.element = [] { return &FieldTypeOf<Element>(); };
        type.count = [](const void*) { return std::size_t(sizeof(T) / sizeof(Element)); };
        type.at = [](void* array, std::size_t index) -> void* { return &(*static_cast<T*>(array))[index]; };
    }
    if constexpr (kind == FieldKind::Map) {
        using Key = std::remove_const_t<typename T::Entry::first_type>;
        type.key = [] { return &FieldTypeOf<Key>(); };
        type.element = [] { return &FieldTypeOf<typename T::Entry::second_type>(); };
        type.count = [](const void* map) { return static_cast<const T*>(map)->Size(); };
        type.walk = [](void* map, const FieldType::See& see) {
            for (auto& entry : *static_cast<T*>(map)) see(&entry.first, &entry.second);
        };
        type.insert = [](void* map, const void* key) -> void* { return &(*static_cast<T*>(map))[*static_cast<const Key*>(key)]; };
        type.clear = [](void* map) { static_cast<T*>(map)->Clear(); };
    }
    if constexpr (kind == FieldKind::Optional) {
        using Value = typename T::value_type;
        type.element = [] { return &FieldTypeOf<Value>(); };
        type.value = [](void* holder) -> void* { return static_cast<T*>(holder)->has_value() ? &**static_cast<T*>(holder) : nullptr; };
        type.make = [](void* holder) -> void* { return &static_cast<T*>(holder)->emplace(Value()); };
        type.clear = [](void* holder) { static_cast<T*>(holder)->reset(); };
    }
    if constexpr (kind == FieldKind::Shared) {
        using Value = typename T::element_type;
        type.element = [] { return &FieldTypeOf<Value>(); };
        type.value = [](void* holder) -> void* { return static_cast<T*>(holder)->get(); };
        type.make = [](void* holder) -> void* { return (*static_cast<T*>(holder) = std::make_shared<Value>()).get(); };
        type.clear = [](void* holder) { static_cast<T*>(holder)->reset(); };
        if constexpr (std::has_virtual_destructor_v<Value>) {
            type.makeOf = [](void* holder, const ClassInfo& derived) -> void* {
                void* object = derived.construct(::operator new(derived.size));
                char* value = static_cast<char*>(object);
                for (const ClassInfo* at = &derived; at != &ClassInfo::Of<Value>(); at = at->base) value += at->baseOffset;
                static_cast<T*>(holder)->reset(reinterpret_cast<Value*>(value));
                return object;
            };
            type.classOf = [](void*& value) -> const ClassInfo& {
                auto* whole = static_cast<Value*>(value);
                value = dynamic_cast<void*>(whole);
                return ClassInfo::Of(typeid(*whole));
            };
        }
    }
    return type;
}

template<class T>
struct Described {
    static const FieldType type;
};
template<class T>
constinit const FieldType Described<T>::type = Describe<T>();

// The commonest types are compiled once, in ClassInfo.cpp.
extern template struct Described<bool>;
extern template struct Described<int>;
extern template struct Described<float>;
extern template struct Described<std::string>;
extern template struct Described<Vec2>;
extern template struct Described<Vec3>;
extern template struct Described<Color>;
extern template struct Described<Curve>;
extern template struct Described<Ref<SceneObject>>;
extern template struct Described<std::vector<int>>;
extern template struct Described<std::vector<float>>;
extern template struct Described<std::vector<std::string>>;

template<class T>
std::uint8_t CallbacksOf() {
    std::uint8_t callbacks = 0;
    if constexpr (std::is_base_of_v<Component, T>) {
        if (!std::is_same_v<decltype(&T::OnFirstTick), void (Component::*)()>) callbacks |= ClassInfo::HasFirstTick;
        if (!std::is_same_v<decltype(&T::Tick), void (Component::*)()>) callbacks |= ClassInfo::HasTick;
        if (!std::is_same_v<decltype(&T::LateTick), void (Component::*)()>) callbacks |= ClassInfo::HasLateTick;
        if (!std::is_same_v<decltype(&T::OnAppQuit), void (Component::*)()>) callbacks |= ClassInfo::HasAppQuit;
        if (!std::is_same_v<decltype(&T::OnFocus), void (Component::*)(bool)>) callbacks |= ClassInfo::HasFocus;
    }
    return callbacks;
}

template<class T, class Part>
std::ptrdiff_t OffsetOf() {
    alignas(T) static char memory[1];
    return reinterpret_cast<char*>(static_cast<Part*>(reinterpret_cast<T*>(memory))) - memory;
}

/// Fills in everything about a class but its fields and methods. Called for all classes at once, when the program first asks for
/// any ClassInfo.
template<class T, class Base>
void DescribeClass(ClassInfo& info) {
    info.size = sizeof(T);
    info.alignment = alignof(T);
    info.callbacks = CallbacksOf<T>();
    if constexpr (!std::is_void_v<Base>) {
        static_assert(std::is_base_of_v<Base, T>);
        info.base = &ClassInfo::Of(typeid(Base));
        info.baseOffset = OffsetOf<T, Base>();
    }
    if constexpr (std::is_convertible_v<T*, Living*>) info.livingOffset = OffsetOf<T, Living>();
    if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) {
        info.construct = [](void* memory) -> void* { return new (memory) T(); };
        info.destruct = [](void* object) { static_cast<T*>(object)->~T(); };
    }
    if constexpr (requires { T::isSingle; }) info.isSingle = T::isSingle;
    if constexpr (requires(T& object) { object.OnAttached(); })
        info.attached = [](void* object) { static_cast<T*>(object)->OnAttached(); };
    if constexpr (requires(T& object, const Data& data, FieldReader& reader) { object.ReadFrom(data, reader); })
        info.readFrom = [](void* object, const Data& data, FieldReader& reader) {
            static_cast<T*>(object)->ReadFrom(data, reader);
        };
    if constexpr (requires(T& object) { object.OnAfterDeserialize(); })
        info.afterRead = [](void* object) { static_cast<T*>(object)->OnAfterDeserialize(); };
    if constexpr (requires(T& object) { object.OnBeforeSerialize(); })
        info.beforeWrite = [](void* object) { static_cast<T*>(object)->OnBeforeSerialize(); };
    // While bundles are made, OnPack computes fields that authors leave out, such as a list of all records of a kind.
    if constexpr (requires(T& object) { object.OnPack(); })
        info.pack = [](void* object) { static_cast<T*>(object)->OnPack(); };
    if constexpr (requires(Data& source, FieldReader& reader) { T::PrepareSource(source, reader); })
        info.prepareSource = &T::PrepareSource;
}

void AddFields(ClassInfo& info, std::initializer_list<Field> fields);
void AddMethods(ClassInfo& info, std::initializer_list<Method> methods);

struct Registration {
    Registration(const char* name, const std::type_info& type, void (*describe)(ClassInfo&), void (*addFields)(ClassInfo&));
    Registration(const std::type_info& type, void (*add)(ClassInfo&));      // for METHODS and FULL_NAME
};

template<class Value>
Value FromArgument(const Argument& argument) {
    if constexpr (std::is_same_v<Value, std::string>) return argument.text;
    else if constexpr (std::is_enum_v<Value>) {
        Value value = Value(std::int32_t(argument.number));
        FromName(argument.text, value);
        return value;
    }
    else if constexpr (std::is_same_v<Value, bool>) return argument.number != 0;
    else return Value(argument.number);
}

template<class T, auto method, class R>
constexpr Method MethodOf(const char* name, R (T::*)()) {
    return {name, nullptr, [](Component& receiver, const Argument&) { (static_cast<T&>(receiver).*method)(); }};
}
template<class T, auto method, class R, class P>
constexpr Method MethodOf(const char* name, R (T::*)(P)) {
    using Value = std::remove_cvref_t<P>;
    return {name, &Described<Value>::type, [](Component& receiver, const Argument& argument) {
        (static_cast<T&>(receiver).*method)(FromArgument<Value>(argument));
    }};
}

} // namespace detail

template<class T>
const FieldType& FieldTypeOf() { return detail::Described<T>::type; }

} // namespace engine

#define ENGINE_JOIN_(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)

#define ENGINE_FIELD(Class, member) \
    {#member, offsetof(Class, member), &::engine::detail::Described<decltype(Class::member)>::type},
#define ENGINE_METHOD(Class, method) \
    ::engine::detail::MethodOf<Class, &Class::method>(#method, &Class::method),

/// FIELDS(Class, Base, its own fields in the order of declaration); Base is void where there is none. It stands in the class's
/// source file. Only the fields listed here are read from content, changed by animation clips, and copied with a component.
/// If such a field is itself a record, all of the record's members are copied, listed or not.
#define FIELDS(Class, Base, ...)                                                                              \
    _Pragma("GCC diagnostic push") _Pragma("GCC diagnostic ignored \"-Winvalid-offsetof\"")                   \
    static const ::engine::detail::Registration ENGINE_JOIN(fields_, __COUNTER__)(                            \
        #Class, typeid(Class), &::engine::detail::DescribeClass<Class, Base>,                                 \
        [](::engine::ClassInfo& info) {                                                                       \
            ::engine::detail::AddFields(info, {ENGINE_FOR_EACH(ENGINE_FIELD, Class, __VA_ARGS__)});           \
        });                                                                                                   \
    _Pragma("GCC diagnostic pop")

/// METHODS(Class, Arm, SetSpeed): the methods of the class that animation clips and buttons of a scene may call.
#define METHODS(Class, ...)                                                       \
    static const ::engine::detail::Registration ENGINE_JOIN(methods_, __COUNTER__)( \
        typeid(Class), [](::engine::ClassInfo& info) {                            \
            ::engine::detail::AddMethods(info, {ENGINE_FOR_EACH(ENGINE_METHOD, Class, __VA_ARGS__)}); \
        });

/// FULL_NAME(AircraftData, "Vask.Database.AircraftData"): another name that content knows the class by.
#define FULL_NAME(Class, text)                                                    \
    static const ::engine::detail::Registration ENGINE_JOIN(name_, __COUNTER__)(  \
        typeid(Class), [](::engine::ClassInfo& info) { info.fullName = text; });
