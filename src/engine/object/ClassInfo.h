#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

namespace engine {

class Component;
class Data;
class FieldReader;
class Living;
struct Argument;
struct FieldType;

struct Field {
    const char* name;
    std::uint32_t offset;       // from the start of the class that declares it
    const FieldType* type;
};

/// A method that animation clips and buttons of a scene can call by name. It takes one argument or none.
struct Method {
    const char* name;
    const FieldType* argument;  // null for none
    void (*call)(Component& receiver, const Argument& argument);
};

/// What is known about a class at run time: its base, its fields by name, its methods, which callbacks it has.
/// Written by FIELDS and METHODS in the class's source file.
class ClassInfo {
public:
    enum Callbacks : std::uint8_t { HasFirstTick = 1, HasTick = 2, HasLateTick = 4, HasAppQuit = 8, HasFocus = 16 };

    std::string_view name;
    std::string fullName;                   // as the name, unless FULL_NAME gives another
    const ClassInfo* base = nullptr;
    std::ptrdiff_t baseOffset = 0;          // of the base within an object of this class
    const std::type_info* type = nullptr;
    std::uint32_t size = 0;
    std::uint32_t alignment = 0;
    std::uint8_t callbacks = 0;
    bool isSingle = false;                  // an object can have only one such component; Add returns the existing one
    std::ptrdiff_t livingOffset = -1;       // of the Living part; below 0 for plain records
    void* (*construct)(void* memory) = nullptr;     // null for abstract classes
    void (*destruct)(void* object) = nullptr;
    void (*attached)(void* object) = nullptr;       // OnAttached: right after a component was put on its object
    void (*readFrom)(void* object, const Data& data, FieldReader& reader) = nullptr;    // ReadFrom, instead of reading fields
    void (*afterRead)(void* object) = nullptr;      // OnAfterDeserialize, where the class has one
    void (*beforeWrite)(void* object) = nullptr;    // OnBeforeSerialize
    void (*pack)(void* object) = nullptr;           // OnPack: while content is packed, computes fields that authors leave out
    // PrepareSource: while content is packed, turns what authors write into what the game reads.
    void (*prepareSource)(Data& source, FieldReader& reader) = nullptr;
    std::vector<Field> fields;              // the class's own, without the base's
    std::vector<Method> methods;

    bool Is(const ClassInfo& other) const {
        return other.depth < ancestors.size() && ancestors[other.depth] == &other;
    }
    /// In each phase of a frame, lower numbers run first. A class without a number has that of its base.
    int Order() const { return order; }

    struct Found {
        const Field* field = nullptr;
        std::ptrdiff_t offset = 0;          // from the start of an object of this class
        explicit operator bool() const { return field; }
    };
    Found FindField(std::string_view fieldName) const;
    const Method* FindMethod(std::string_view methodName) const;

    /// Calls see(field, offset) for all fields in the order of their declaration, the base's first.
    template<class See>
    void EachField(const See& see, std::ptrdiff_t at = 0) const {
        if (base) base->EachField(see, at + baseOffset);
        for (const Field& field : fields) see(field, at + std::ptrdiff_t(field.offset));
    }

    /// Finds a class by its name or its full name; null if there is none.
    static const ClassInfo* Find(std::string_view name);
    static const ClassInfo* Find(const std::type_info& type);
    /// Throws when the class has no FIELDS.
    static const ClassInfo& Of(const std::type_info& type);
    template<class T>
    static const ClassInfo& Of() {
        static const ClassInfo& info = Of(typeid(T));
        return info;
    }
    /// Returns all classes that have FIELDS, sorted by name.
    static const std::vector<const ClassInfo*>& All();

    /// All living components of exactly this class, without those of templates, in no order.
    mutable std::vector<Component*> instances;
    /// This class and those that derive from it.
    const std::vector<const ClassInfo*>& Family() const { return family; }

    /// How to copy the fields; worked out at the first copy.
    mutable std::shared_ptr<const struct CopyPlan> copyPlan;

private:
    friend class Classes;
    int order = 0;
    std::uint32_t depth = 0;
    std::vector<const ClassInfo*> ancestors;    // from the root to itself
    std::vector<const ClassInfo*> family;
};

/// Sets the Order of classes by their names. A class that is not named gets its base's, or 0.
void SetClassOrders(const std::vector<std::pair<std::string_view, int>>& orders);

} // namespace engine
