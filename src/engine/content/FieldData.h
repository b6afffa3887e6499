#pragma once

#include "engine/content/Data.h"
#include "engine/object/ClassInfo.h"

#include <type_traits>

namespace engine {

class SceneObject;

/// Reads data into the fields of an object. A field keeps its value if the data leaves it out or has a value of a wrong type for
/// it. But a std::optional or std::shared_ptr gets a new default value if the data's type is wrong, and a reference can become
/// null if the asset or component that the data names does not exist.
///
/// Truth values, numbers and texts are written plainly; enumerations by name or number; references to assets as paths, and those
/// to objects as ObjectBuilder explains. Other types can be written in these ways:
///     Vec2, Vec3, Vec4    [1, 2]   {x: 1, y: 2}
///     Quat                [x, y, z] in degrees   [x, y, z, w]
///     Rect                [x, y, width, height]
///     Color               "#FF8000"   "#FF800080"   [1, 0.5, 0]   {r: 1, g: 0.5, b: 0}
///     Curve               0.5   linear   ease   or keys of time and value: [[0, 1], [2, 5]] joined by straight lines,
///                         {ease: [[0, 1], [2, 5]]} with slope 0 at each key, or [[time, value, inTangent, outTangent], …]
///     Gradient            "#FF8000"   ["#FFF", "#F000"] evenly spread   [[0, "#FFF"], [0.2, "#F00"], [1, "#F000"]] with times
///                         {colors: [[time, colour], …], alphas: [[time, alpha], …]}
///     MinMaxCurve         a number or Curve; for a random value between two of them {min: …, max: …}, or [3, 5]
///     MinMaxGradient      a Color or Gradient; for a random colour between two of them {min: …, max: …}
///     std::optional       null, or the value
///     std::shared_ptr     null, the value, or {NameOfTheClass: {…}} for a derived class
/// A class with its own notation has a method `void ReadFrom(const Data&, FieldReader&)`, which may use ReadValue and Report.
class FieldReader {
public:
    /// Reports every key without a field and every value of a wrong type to `problems`, unless that is null.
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

    /// Adds a problem with the place of `where`, the field being read and `text`, such as "hud.yaml:12: SpriteRenderer.order: …".
    void Report(const Data& where, std::string_view text);
    /// Returns whether problems are collected.
    bool IsChecking() const { return problems; }

protected:
    /// Called before an object's fields are read. The packer overrides it, to turn what authors write into what the game
    /// reads, and to report missing fields.
    virtual void Prepare(const Data& data, const ClassInfo& type);
    /// Reads a Guid or TextKey.
    virtual void ReadName(const Data& data, const FieldType& type, std::string& name);
    /// Reads the path of an asset as a reference to it.
    virtual void ReadAsset(const Data& data, const FieldType& type, void* reference);
    /// Reads a reference to an object or component: the path of a template, and in ObjectBuilder also that of an object.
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
    Readable,   // enumerations by name, vectors as lists, colours as "#FF8000" if that is exact, otherwise as lists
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
