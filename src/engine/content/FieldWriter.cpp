/*
 * Turns objects into Data in the notation that FieldReader understands. WriteFields walks the
 * fields of a class and WriteValue converts each by its kind, and the two call each other for
 * records and for what lists, maps and holders contain. The chosen form is passed down through all
 * levels.
 */
#include "engine/content/FieldData.h"

#include "engine/content/SmallValues.h"

#include "engine/object/Asset.h"
#include "engine/object/Fields.h"

#include <cstring>

namespace engine {

namespace {

std::int64_t ReadInteger(const FieldType& type, const void* value) {
    std::int64_t number = 0;
    std::memcpy(&number, value, type.size);     // the low bytes come first
    int unused = 64 - int(type.size) * 8;
    // Smaller numbers are copied into zeroed bytes, so the sign must be spread: one byte of -2
    // arrives as 254, and shifting it up and down by 56 bits gives -2 again. Enumerations are
    // treated as signed whatever `isSigned` says.
    return type.isSigned || type.kind == FieldKind::Enum ? std::int64_t(std::uint64_t(number) << unused) >> unused : number;
}

Data WriteEnum(const FieldType& type, const void* value, DataForm form) {
    std::int64_t number = ReadInteger(type, value);
    const std::string& name = type.enumeration().NameOf(std::int32_t(number));
    // A number without a name is written as it is, so the value isn't lost.
    return form == DataForm::Explicit || name.empty() ? Data(number) : Data(name);
}

std::string KeyText(const FieldType& type, const void* key, DataForm form) {
    Data data = WriteValue(type, key, form);
    // Keys of a map must be texts, so the integer 3 becomes "3". FieldReader::ReadMap turns it
    // back into a number.
    return data.IsText() ? data.Text() : ToJson(data);
}

Data WriteHeld(const FieldType& type, void* value, DataForm form) {
    if (!value) return {};
    const FieldType& element = *type.element();
    if (!type.classOf) return WriteValue(element, value, form);
    const ClassInfo& exact = type.classOf(value);
    Data fields = WriteFields(exact, value, form);
    // The class name is added only if the object's class differs from the declared one. ReadHeld
    // recognises this map with a single key and constructs the derived class.
    return &exact == &element.record() ? fields : Data(Data::Map{{exact.name, std::move(fields)}});
}

} // namespace

Data WriteFields(const ClassInfo& type, const void* object, DataForm form) {
    // The hook may change the object in spite of the const, so it must run before the fields are
    // read, and the object must not be a true constant.
    if (type.beforeWrite) type.beforeWrite(const_cast<void*>(object));
    Data::Map members;
    type.EachField([&](const Field& field, std::ptrdiff_t offset) {
        members.push_back({field.name, WriteValue(*field.type, static_cast<const char*>(object) + offset, form)});
    });
    return members;
}

Data WriteValue(const FieldType& type, const void* value, DataForm form) {
    void* mutableValue = const_cast<void*>(value);      // for functions that only look into it
    switch (type.kind) {
        case FieldKind::Bool: return *static_cast<const bool*>(value);
        case FieldKind::Integer: {
            std::int64_t number = ReadInteger(type, value);
            // The upper half of the 64-bit range is negative in `number`; the cast restores it.
            return type.isSigned ? Data(number) : Data(std::uint64_t(number));
        }
        case FieldKind::Float: return *static_cast<const float*>(value);
        case FieldKind::Double: return *static_cast<const double*>(value);
        case FieldKind::String: return *static_cast<const std::string*>(value);
        case FieldKind::Enum: return WriteEnum(type, value, form);
        case FieldKind::Reference:
        case FieldKind::AssetReference: {
            // Only an asset has a path to write. An empty reference, or one to something that is
            // no Asset, becomes null.
            auto* asset = dynamic_cast<const Asset*>(static_cast<const AnyRef*>(value)->Owner());
            return asset ? Data(asset->path) : Data();
        }
        case FieldKind::Record: return WriteFields(type.record(), value, form);
        case FieldKind::List:
        case FieldKind::Array: {
            Data::List items(type.count(value));
            // Where elements have no address, `flag` fetches them as truth values.
            for (std::size_t i = 0; i < items.size(); ++i)
                items[i] = type.at ? WriteValue(*type.element(), type.at(mutableValue, i), form) : Data(type.flag(value, i));
            return items;
        }
        case FieldKind::Map: {
            Data::Map members;
            type.walk(mutableValue, [&](const void* key, void* inner) {
                members.push_back({KeyText(*type.key(), key, form), WriteValue(*type.element(), inner, form)});
            });
            return members;
        }
        case FieldKind::Optional:
        case FieldKind::Shared: return WriteHeld(type, type.value(mutableValue), form);
        default: return WriteSmallValue(type.kind, value, form);
    }
}

} // namespace engine
