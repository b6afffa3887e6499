/*
 * Turns a binary object stream into plain data in two passes. ReadRecord and its helpers first
 * walk the bytes in order and file each object under its number, leaving references as bare
 * numbers. Flatten then starts at the root and puts copies of the objects in place of the numbers,
 * while Simplified reduces enumerations, lists and dictionaries to their contents. Both passes
 * work under a budget of values and a limit of depth, and a stream that exceeds them ends in an
 * ObjectStreamError.
 */
#include "save/previous/ObjectStream.h"

#include <cstring>
#include <map>
#include <memory>
#include <set>

namespace Vask {

namespace {

using engine::Data;

// The values are the bytes of the stream, so the order must not change. Kinds that ReadRecord and
// ReadObject have no case for are refused.
enum class StreamRecord : std::uint8_t {
    Header, ClassWithId, SystemClassWithMembers, ClassWithMembers, SystemClassWithMembersAndTypes, ClassWithMembersAndTypes, String, Array,
    TypedPrimitive, Reference, Null, End, Library, FewNulls, ManyNulls, PrimitiveArray, ObjectArray, StringArray
};
enum class StreamType : std::uint8_t { Primitive, String, Object, SystemClass, Class, ObjectArray, StringArray, PrimitiveArray };
// Also bytes of the stream. The numbers 3 to 5 have no name here, so TakePrimitive refuses them.
enum class StreamPrimitive : std::uint8_t { None, Bool, Byte, Double = 6, Int16, Int32, Int64, SByte, Single, TimeSpan, DateTime, UInt16, UInt32, UInt64 };

// Limits, because the stream may be damaged. A profile is five objects deep and has some ten thousand values.
constexpr int deepestObject = 32;
constexpr std::size_t mostValues = 1 << 19;
constexpr std::size_t longestText = 4096;

[[noreturn]] void Refuse(const std::string& why) { throw ObjectStreamError(why); }

class ObjectReader {
public:
    ObjectReader(std::string_view bytes, const std::function<bool(std::string_view)>& isKnownClass) : rest(bytes), isKnownClass(isKnownClass) {}

    // The values at the top level are dropped, as the root is found by its number in `objects`. If
    // the stream stops before its End record, Peek gives Header, and the next ReadRecord refuses
    // because no byte is left.
    Data Read() {
        if (Take<StreamRecord>() != StreamRecord::Header) Refuse("it has no header");
        const auto root = Take<std::int32_t>();
        TakeBytes(12);
        std::vector<Value> loose;
        while (Peek() != StreamRecord::End) ReadRecord(loose, 0);
        // Flattening gets a budget of its own, because objects that are referred to several times
        // can make the result far larger than the stream.
        budget = mostValues;
        return Flatten({.plain = {}, .object = root}, 0);
    }

private:
    // Either plain data or the number of an object, which may not have been read yet. With neither
    // it is a null.
    struct Value {
        Data plain;
        std::optional<std::int32_t> object;
    };
    // `members` and `primitives` run in parallel: the same index gives a member's name and its
    // kind.
    struct Class {
        std::string name;
        std::vector<std::string> members;
        std::vector<StreamPrimitive> primitives;        // None for members whose value is a record of the stream, such as a text
    };
    struct Object {
        std::shared_ptr<const Class> type;              // null for an array, and for a text
        std::vector<Value> values;
        std::optional<std::string> text;
    };

    // ---- bytes

    std::string_view TakeBytes(std::size_t count) {
        // Checked before anything is cut off, so a damaged length cannot reach past the end.
        if (count > rest.size()) Refuse("its end is missing");
        return std::exchange(rest, rest.substr(count)).substr(0, count);
    }

    // Copies the bytes because they may lie at any address. They are taken in the machine's own
    // byte order, and an enumeration may come out with a value that has no name.
    template<class T>
    T Take() {
        T value;
        std::memcpy(&value, TakeBytes(sizeof value).data(), sizeof value);
        return value;
    }

    StreamRecord Peek() const { return rest.empty() ? StreamRecord::Header : StreamRecord(rest[0]); }

    std::size_t TakeCount() {
        // Read as unsigned, so a negative count turns into a huge one and is refused too.
        const auto count = Take<std::uint32_t>();
        if (count > mostValues) Refuse("it is too large");
        return count;
    }

    // A text begins with its length, seven bits in each byte.
    std::string TakeText() {
        std::size_t length = 0;
        // The lowest bits come first, and a byte below 0x80 is the last. The bytes AC 02 give 0x2C
        // + (2 << 7) = 44 + 256 = 300. Five bytes are the most that are read.
        for (int shift = 0; shift < 35; shift += 7) {
            const auto part = Take<std::uint8_t>();
            length |= std::size_t(part & 0x7F) << shift;
            if (part < 0x80) break;
        }
        if (length > longestText) Refuse("it has a text that is too long");
        return std::string(TakeBytes(length));
    }

    Data TakePrimitive(StreamPrimitive type) {
        using enum StreamPrimitive;
        switch (type) {
        case Bool: return Take<std::uint8_t>() != 0;
        case Byte: return Take<std::uint8_t>();
        case SByte: return Take<std::int8_t>();
        case Int16: return Take<std::int16_t>();
        case UInt16: return Take<std::uint16_t>();
        case Int32: return Take<std::int32_t>();
        case UInt32: return Take<std::uint32_t>();
        case Int64: case TimeSpan: case DateTime: return Take<std::int64_t>();
        case UInt64: return Take<std::uint64_t>();
        case Single: return Take<float>();
        case Double: return Take<double>();
        default: Refuse("it has a value of an unknown kind");
        }
    }

    // Has to come before the memory is used: a few bytes can announce hundreds of thousands of
    // nulls.
    void Spend(std::size_t values) {
        if (values > budget) Refuse("it is too large");
        budget -= values;
    }

    // ---- records, the parts of a stream: objects, arrays, texts, references and so on

    /// Reads a record, and adds the values that it stands for: one, several nulls, or none.
    void ReadRecord(std::vector<Value>& values, int depth) {
        if (depth > deepestObject) Refuse("it is too deep");
        Spend(1);
        const auto record = Take<StreamRecord>();
        switch (record) {
        case StreamRecord::Library:
            Take<std::int32_t>();
            TakeText();
            return;
        case StreamRecord::TypedPrimitive: return values.push_back({TakePrimitive(Take<StreamPrimitive>()), {}});
        // Whether the object exists is left to Flatten, because it may come later in the stream,
        // or may be the one that is being read now.
        case StreamRecord::Reference: return values.push_back({{}, Take<std::int32_t>()});
        case StreamRecord::Null: return values.push_back({});
        case StreamRecord::FewNulls:
        case StreamRecord::ManyNulls: {
            const std::size_t count = record == StreamRecord::FewNulls ? Take<std::uint8_t>() : TakeCount();
            Spend(count);
            return values.resize(values.size() + count);
        }
        default:
            const auto id = Take<std::int32_t>();
            // The object is read completely before it is filed, so the objects inside it are filed
            // first.
            if (!objects.emplace(id, ReadObject(record, id, depth)).second) Refuse("two of its objects have the same number");
            values.push_back({{}, id});
        }
    }

    Object ReadObject(StreamRecord record, std::int32_t id, int depth) {
        using enum StreamRecord;
        switch (record) {
        case String: return {nullptr, {}, TakeText()};
        case ClassWithId: {
            // The number is that of an earlier object which brought the class description along.
            const auto earlier = classes.find(Take<std::int32_t>());
            if (earlier == classes.end()) Refuse("it names a class that it does not have");
            return ReadMembers(earlier->second, depth);
        }
        case SystemClassWithMembersAndTypes:
        // The class is filed before its members are read, because an object among them may already
        // name it through ClassWithId.
        case ClassWithMembersAndTypes: return ReadMembers(classes[id] = ReadClass(record == ClassWithMembersAndTypes), depth);
        case Array: {
            const auto shape = Take<std::uint8_t>();
            if (Take<std::int32_t>() != 1 || shape > 1) Refuse("it has an array of several dimensions");
            // The count needs a statement of its own: it comes before the type in the stream, but
            // the order in which arguments are evaluated is not fixed. The same goes for
            // PrimitiveArray.
            const std::size_t count = TakeCount();
            return ReadItems(count, ReadTypeDetail(Take<StreamType>()), depth);
        }
        case PrimitiveArray: {
            const std::size_t count = TakeCount();
            return ReadItems(count, Take<StreamPrimitive>(), depth);
        }
        case ObjectArray:
        case StringArray: return ReadItems(TakeCount(), StreamPrimitive::None, depth);
        default: Refuse("it has a record of an unknown kind");
        }
    }

    // Refuses an unknown class by its name, before its members are read.
    std::shared_ptr<const Class> ReadClass(bool hasLibrary) {
        auto type = std::make_shared<Class>();
        type->name = TakeText();
        if (!type->name.starts_with("System.Collections.Generic.") && !isKnownClass(type->name)) Refuse("Unable to find type | '" + type->name + "'");
        const std::size_t count = TakeCount();
        Spend(count);
        for (std::size_t i = 0; i < count; ++i) type->members.push_back(TakeText());
        // TakeBytes runs once and moves past the kinds of all members. The details follow behind
        // them in the same order, so each call of ReadTypeDetail finds its own.
        for (const char kind : TakeBytes(count)) type->primitives.push_back(ReadTypeDetail(StreamType(kind)));
        if (hasLibrary) Take<std::int32_t>();
        return type;
    }

    // Must consume exactly the detail that belongs to the kind, or everything after it is misread.
    // The detail of a PrimitiveArray is dropped, because the array's own record repeats it.
    StreamPrimitive ReadTypeDetail(StreamType type) {
        if (type == StreamType::Primitive) return Take<StreamPrimitive>();
        if (type == StreamType::PrimitiveArray) Take<StreamPrimitive>();
        if (type == StreamType::SystemClass || type == StreamType::Class) TakeText();
        if (type == StreamType::Class) Take<std::int32_t>();
        return StreamPrimitive::None;
    }

    // Only a record goes one level deeper; a bare primitive has no record byte in front of it.
    void ReadValue(std::vector<Value>& values, StreamPrimitive primitive, int depth) {
        if (primitive == StreamPrimitive::None) return ReadRecord(values, depth + 1);
        Spend(1);
        values.push_back({TakePrimitive(primitive), {}});
    }

    // Counts values and not records, because a Library record adds none and a run of nulls adds
    // several. The class is passed by value, so it stays alive even if its entry in `classes` is
    // replaced meanwhile.
    Object ReadMembers(std::shared_ptr<const Class> type, int depth) {
        Object object{type, {}, {}};
        while (object.values.size() < type->members.size()) ReadValue(object.values, type->primitives[object.values.size()], depth);
        return object;
    }

    Object ReadItems(std::size_t count, StreamPrimitive primitive, int depth) {
        Object array;
        while (array.values.size() < count) ReadValue(array.values, primitive, depth);
        return array;
    }

    // ---- making plain data. An object that is referred to twice is copied twice. One that refers to itself would be copied
    // for ever, so the limits above refuse it.

    Data Flatten(const Value& value, int depth) {
        Spend(1);
        if (!value.object) return value.plain;
        const auto found = objects.find(*value.object);
        if (found == objects.end()) Refuse("it names an object that it does not have");
        if (depth > deepestObject) Refuse("it is too deep");
        const Object& object = found->second;
        if (object.text) {
            // A text is copied for each reference to it, so long ones cost more: 4096 bytes cost
            // 128 on top of the one for the value.
            Spend(object.text->size() / 32);
            return *object.text;
        }
        Data flat = object.type ? Data::EmptyMap() : Data::EmptyList();
        std::set<std::string_view> names;
        // For a class the members set the end, as a run of nulls may have added more values than
        // there are members.
        for (std::size_t i = 0; i < (object.type ? object.type->members.size() : object.values.size()); ++i) {
            Data member = Flatten(object.values[i], depth + 1);
            // If a class has two members of the same name, the first one counts.
            if (!object.type) flat.Add(std::move(member));
            else if (names.insert(object.type->members[i]).second) flat.Members().push_back({object.type->members[i], std::move(member)});
        }
        return object.type ? Simplified(object.type->name, std::move(flat)) : flat;
    }

    // Works on members that are already flat, because Flatten goes from the inside out. Objects of
    // other classes are returned unchanged.
    static Data Simplified(std::string_view className, Data object) {
        if (const Data* number = object.Find("value__")) return *number;
        if (className.starts_with("System.Collections.Generic.List`1")) {
            Data::List items = object["_items"].Items();
            // `_items` may be longer than the list, and `_size` tells how much of it is in use: of
            // 8 items with a size of 5, the first 5 stay. The clamp keeps a damaged size from
            // making the list longer.
            items.resize(std::size_t(std::clamp<std::int64_t>(object["_size"].Integer(), 0, std::int64_t(items.size()))));
            return items;
        }
        if (!className.starts_with("System.Collections.Generic.Dictionary`2")) return object;
        Data::Map entries;
        std::set<std::string> keys;
        for (const Data& pair : object["KeyValuePairs"]) {
            // Keys become texts, as with the number 3, which becomes "3". Of equal keys the first
            // one counts.
            const std::string key = pair["key"].IsText() ? pair["key"].Text() : std::to_string(pair["key"].Integer());
            if (keys.insert(key).second) entries.push_back({key, pair["value"]});
        }
        return entries;
    }

    std::string_view rest;
    // A reference, like the view above it: both must outlive the reader.
    const std::function<bool(std::string_view)>& isKnownClass;
    std::size_t budget = mostValues;
    std::map<std::int32_t, std::shared_ptr<const Class>> classes;
    std::map<std::int32_t, Object> objects;
};

} // namespace

engine::Data ReadObjectStream(std::string_view bytes, const std::function<bool(std::string_view)>& isKnownClass) {
    return ObjectReader(bytes, isKnownClass).Read();
}

} // namespace Vask
