#pragma once

#include "engine/content/Data.h"
#include "engine/object/ClassInfo.h"

#include <type_traits>

namespace engine {

class SceneObject;

/// Reads data into the fields of an object. Fields that the data leaves out, or has wrong, keep their values.
///
/// Numbers, texts and truth values stand as they are; enumerations by name or number. Besides:
///     vector          [1, 2]   {x: 1, y: 2}           rotation    [x, y, z] in degrees, or four numbers
///     rectangle       [x, y, width, height]           colour      "#FF8000"   "#FF800080"   [1, 0.5, 0]   {r: 1, …}
///     curve           0.5   linear   ease   [[0, 1], [2, 5]] for straight lines   {ease: [[0, 1], [2, 5]]}
///                     [[time, value, inTangent, outTangent], …]
///     gradient        "#FF8000"   ["#FFF", "#F000"] evenly spread   [[0, "#FFF"], [0.2, "#F00"], [1, "#F000"]]
///                     {colors: [[time, colour], …], alphas: [[time, alpha], …]}
///     range           a value, curve or gradient; {min: …, max: …} for a random one between two; also [3, 5] for numbers
///     optional        null, or the value              shared_ptr to a derived class   {NameOfTheClass: {…}}
/// References to assets are paths; see ObjectBuilder for those to objects. A class that needs more has a method
/// `void ReadFrom(const Data&, FieldReader&)`, which reads it with the help of ReadValue and Report.
class FieldReader {
public:
    /// With problems given, every key without a field and every value of a wrong type is reported.
    explicit FieldReader(Problems* problems = nullptr) : problems(problems) {}
    virtual ~FieldReader() = default;

    /// Reads the fields of an object. Once all are read, calls OnAfterDeserialize, on nested records first.
    void Read(const Data& data, const ClassInfo& type, void* object);
    void ReadValue(const Data& data, const FieldType& type, void* value);

    template<class T>
    void Read(const Data& data, T& object) {
        if constexpr (std::is_polymorphic_v<T>) Read(data, ClassInfo::Of(typeid(object)), dynamic_cast<void*>(&object));
        else Read(data, ClassInfo::Of<T>(), &object);
    }

    /// Adds the problem "hud.yaml:12: SpriteRenderer.order: text", if problems are collected.
    void Report(const Data& where, std::string_view text);
    /// Returns whether problems are collected.
    bool IsChecking() const { return problems; }

protected:
    /// Called before an object's fields are read. The packer calls PrepareSource and makes its own checks here.
    virtual void Prepare(const Data& data, const ClassInfo& type);
    /// Reads a Guid or TextKey.
    virtual void ReadName(const Data& data, const FieldType& type, std::string& name);
    /// Reads the path of an asset as a reference to it.
    virtual void ReadAsset(const Data& data, const FieldType& type, void* reference);
    /// Reads a reference to an object or component. Only ObjectBuilder finds those in scenes; here it must be a template.
    virtual void ReadReference(const Data& data, const FieldType& type, void* reference);
    /// Reads the path of a template as a reference to its root, or to a component of the root.
    virtual void ReadTemplate(const Data& data, const FieldType& type, void* reference);
    virtual void ReadEnum(const Data& data, const FieldType& type, void* value);
    /// Aims a reference at the object, or at its first component of the right type after leaving out `skipped` of them. Returns
    /// false if there is none.
    static bool AimAt(SceneObject& object, int skipped, const FieldType& type, void* reference);

    /// Called for a key that is no field, such as a component's `enabled`. Returns false if the key means nothing.
    virtual bool ReadOther(std::string_view key, const Data& value, void* object);

    Problems* problems;

private:
    void ReadMembers(const Data& data, const ClassInfo& type, void* object);
    void ReadNumber(const Data& data, const FieldType& type, void* value);
    void ReadItems(const Data& data, const FieldType& type, void* list);
    void ReadMap(const Data& data, const FieldType& type, void* map);
    void ReadHeld(const Data& data, const FieldType& type, void* holder);
    void CallHooks();

    const ClassInfo* owner = nullptr;       // the class whose field is being read, for messages
    const char* fieldName = nullptr;
    int depth = 0;
    std::vector<std::pair<void (*)(void*), void*>> hooks;       // called once everything is read
};

enum class DataForm {
    Readable,   // enumerations by name, vectors as lists, colours as "#RRGGBB" where they fit
    Explicit,   // enumerations as numbers, vectors as {x, y}, colours as {r, g, b, a}
};

/// Calls OnBeforeSerialize, then returns all fields in the order of their declaration, the base's first.
Data WriteFields(const ClassInfo& type, const void* object, DataForm form = DataForm::Readable);
Data WriteValue(const FieldType& type, const void* value, DataForm form = DataForm::Readable);

template<class T>
Data WriteFields(const T& object, DataForm form = DataForm::Readable) {
    if constexpr (std::is_polymorphic_v<T>)
        return WriteFields(ClassInfo::Of(typeid(object)), dynamic_cast<const void*>(&object), form);
    else
        return WriteFields(ClassInfo::Of<T>(), &object, form);
}

template<class T>
void ReadFields(const Data& data, T& object, Problems* problems = nullptr) { FieldReader(problems).Read(data, object); }

/// Returns the end of a message about a wrong name: the name that was probably meant, or all `names` if there are few.
std::string Suggest(std::string_view wrong, const std::vector<std::string_view>& names);

} // namespace engine
