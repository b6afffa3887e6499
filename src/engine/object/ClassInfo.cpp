/*
 * Builds the tables by which classes, their fields and their methods are found at run time.
 * Registration objects only append to a list. The first call of Classes::All turns that list into
 * linked ClassInfo objects, so a class registered later is not found. Lookups of fields and
 * methods start at a class and walk up through its bases.
 */
#include "engine/object/ClassInfo.h"

#include "engine/object/Fields.h"
#include "engine/object/SceneObject.h"

#include <algorithm>
#include <deque>
#include <stdexcept>
#include <typeindex>
#include <unordered_map>

namespace engine {

namespace {

// What a FIELDS, METHODS or FULL_NAME says about a class. Collected before main.
struct Registered {
    const char* name;                   // the class's name; null for METHODS and FULL_NAME
    const std::type_info* type;
    void (*describe)(ClassInfo&);
    void (*add)(ClassInfo&);
};
std::vector<Registered>& AllRegistered() {
    // A local static is created at its first use, so registrations from global constructors in
    // other source files can come in any order.
    static std::vector<Registered> all;
    return all;
}

} // namespace

detail::Registration::Registration(const char* name, const std::type_info& type, void (*describe)(ClassInfo&),
                                   void (*addFields)(ClassInfo&)) {
    AllRegistered().push_back({name, &type, describe, addFields});
}
detail::Registration::Registration(const std::type_info& type, void (*add)(ClassInfo&)) {
    AllRegistered().push_back({nullptr, &type, nullptr, add});
}

void detail::AddFields(ClassInfo& info, std::initializer_list<Field> fields) {
    info.fields.insert(info.fields.end(), fields);
}
void detail::AddMethods(ClassInfo& info, std::initializer_list<Method> methods) {
    // Appends, so several registrations for one class add up.
    info.methods.insert(info.methods.end(), methods);
}

namespace detail {

template struct Described<bool>;
template struct Described<int>;
template struct Described<float>;
template struct Described<std::string>;
template struct Described<Vec2>;
template struct Described<Vec3>;
template struct Described<Color>;
template struct Described<Curve>;
template struct Described<Ref<SceneObject>>;
template struct Described<std::vector<int>>;
template struct Described<std::vector<float>>;
template struct Described<std::vector<std::string>>;

} // namespace detail

class Classes {
public:
    static Classes& All() {
        static auto* classes = new Classes;     // outlives all objects
        if (!classes->isComplete) classes->Complete();
        return *classes;
    }

    ClassInfo* Find(const std::type_info& type) {
        auto found = byType.find(type);
        return found == byType.end() ? nullptr : found->second;
    }

    // A deque, because the other tables and the classes themselves keep pointers to its elements,
    // which must not move as it grows.
    std::deque<ClassInfo> infos;
    std::vector<const ClassInfo*> sorted;
    std::unordered_map<std::type_index, ClassInfo*> byType;
    // The keys are views of the names in `infos`, so those must not change once they are entered
    // here.
    std::unordered_map<std::string_view, const ClassInfo*> byName;

private:
    void Complete() {
        // Set first, so that a call of All from within a registered function does not start this
        // again.
        isComplete = true;
        // Creates an entry for each class before anything is filled in, because METHODS or
        // FULL_NAME may have been registered ahead of the FIELDS of its class.
        for (const Registered& one : AllRegistered()) {
            if (!one.name || byType.contains(*one.type)) continue;
            ClassInfo& info = infos.emplace_back();
            info.name = one.name;
            info.fullName = one.name;
            info.type = one.type;
            byType[*one.type] = &info;
        }
        for (const Registered& one : AllRegistered()) {
            ClassInfo* info = Find(*one.type);
            if (!info) throw std::logic_error(std::string("METHODS or FULL_NAME of a class without FIELDS: ") + one.type->name());
            if (one.describe) one.describe(*info);
            one.add(*info);
        }
        for (ClassInfo& info : infos) {
            // Inserting at the front puts the root first. If C derives from B and B from A, C gets
            // the ancestors A, B, C and depth 2, so ClassInfo::Is needs to look at just one place.
            // This relies on the bases set in the pass above.
            for (const ClassInfo* at = &info; at; at = at->base) info.ancestors.insert(info.ancestors.begin(), at);
            info.depth = std::uint32_t(info.ancestors.size() - 1);
            // The ancestors include the class itself, so each family contains its own class too.
            for (const ClassInfo* ancestor : info.ancestors) const_cast<ClassInfo*>(ancestor)->family.push_back(&info);
            sorted.push_back(&info);
            // emplace keeps an existing entry: if two classes share a name, the one registered
            // first is found by it.
            byName.emplace(info.name, &info);
            byName.emplace(info.fullName, &info);
        }
        std::sort(sorted.begin(), sorted.end(), [](auto* a, auto* b) { return a->name < b->name; });
    }

    friend void engine::SetClassOrders(const std::vector<std::pair<std::string_view, int>>&);
    // ClassInfo lets only Classes write its order, so SetClassOrders goes through here.
    static void SetOrder(ClassInfo& info, int order) { info.order = order; }

    bool isComplete = false;
};

const ClassInfo& ClassInfo::Of(const std::type_info& type) {
    if (const ClassInfo* info = Classes::All().Find(type)) return *info;
    throw std::logic_error(std::string("a class without FIELDS: ") + type.name());
}

const ClassInfo* ClassInfo::Find(std::string_view name) {
    auto& names = Classes::All().byName;
    auto found = names.find(name);
    return found == names.end() ? nullptr : found->second;
}

const ClassInfo* ClassInfo::Find(const std::type_info& type) { return Classes::All().Find(type); }

const std::vector<const ClassInfo*>& ClassInfo::All() { return Classes::All().sorted; }

ClassInfo::Found ClassInfo::FindField(std::string_view fieldName) const {
    std::ptrdiff_t offset = 0;
    // Adds up the offsets of the bases on the way: a field at 8 in a base that lies at 16 is found
    // at 24. The class's own fields come first, so they hide a base's field of the same name.
    for (const ClassInfo* at = this; at; offset += at->baseOffset, at = at->base)
        for (const Field& field : at->fields)
            if (field.name == fieldName) return {&field, offset + std::ptrdiff_t(field.offset)};
    return {};
}

const Method* ClassInfo::FindMethod(std::string_view methodName) const {
    for (const ClassInfo* at = this; at; at = at->base)
        for (const Method& method : at->methods)
            if (method.name == methodName) return &method;
    return nullptr;
}

void SetClassOrders(const std::vector<std::pair<std::string_view, int>>& orders) {
    Classes& classes = Classes::All();
    auto numberOf = [&](const ClassInfo* at) {
        // The nearest class with a number decides. If only the base is listed, with 5, a derived
        // class gets 5; if it is listed itself with 2, it gets 2.
        for (; at; at = at->base)
            for (const auto& [name, number] : orders)
                if (name == at->name) return number;
        return 0;
    };
    // Writes the order of every class, so numbers from an earlier call do not remain.
    for (ClassInfo& info : classes.infos) Classes::SetOrder(info, numberOf(&info));
}

} // namespace engine
