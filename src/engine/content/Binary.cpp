/*
 * Converts a `Data` tree to compact bytes and back. `BinaryWriter` writes the tree first,
 * gathering its keys on the way, and then puts the head and the key table in front, so that
 * `BinaryReader` knows all keys before it meets their indices. Both sides recurse through the tree
 * in the same order, so a change to one needs the same change in the other. The reader checks
 * counts, sizes and indices before it uses them, and gives no result at all after a fault.
 */
#include "engine/content/DataAccess.h"

#include <cstring>

namespace engine {

// Data in bytes: a byte that is HasLines or 0, a table of all keys, then the tree. Each value is a Mark, which tells the
// value's type, then its content. With HasLines, the number of the value's line in its text file comes before the Mark.

namespace {

// These numbers are stored in the bytes, so reordering the marks makes data written earlier
// unreadable.
enum Mark : std::uint8_t { None, False, True, Whole, Unsigned, Single, Double, Text, List, Map, HasLines = 0x80 };

// Good for one `Write` only, because `out` and `keys` are not emptied afterwards.
class BinaryWriter {
public:
    explicit BinaryWriter(bool keepLines) : keepLines(keepLines) {}

    std::string Write(const Data& root) {
        Put(root);
        std::string nodes = std::move(out);
        out.clear();
        out += char(keepLines ? HasLines : 0);
        Number(keys.size());
        for (Name key : keys) Bytes(key.Text());
        return out + nodes;
    }

private:
    // Seven bits per byte, lowest first; the high bit says that more follow. 300 becomes AC 02,
    // and numbers below 128 take one byte.
    void Number(std::uint64_t number) {
        for (; number >= 0x80; number >>= 7) out += char(number | 0x80);
        out += char(number);
    }
    void Bytes(std::string_view text) {
        Number(text.size());
        out += text;
    }
    // Writes the bytes as they lie in memory, so writer and reader must agree on byte order.
    template<class T>
    void Raw(Mark mark, T number) {
        out += char(mark);
        out.append(reinterpret_cast<const char*>(&number), sizeof number);
    }

    // Writes a key as its index in the table: the first key is 0, and is 0 again wherever it
    // recurs. Keys are told apart by the address of their text, which spares comparing the
    // characters.
    void Key(Name key) {
        auto [entry, isNew] = indices.emplace(&key.Text(), keys.size());
        if (isNew) keys.push_back(key);
        Number(entry->second);
    }

    void Put(const Data& data) {
        if (keepLines) Number(data.line);
        std::visit([&](const auto& held) { PutValue(held); }, DataAccess::Value(data));
    }
    void PutValue(std::monostate) { out += char(None); }
    void PutValue(bool truth) { out += char(truth ? True : False); }
    void PutValue(std::int64_t number) {
        out += char(Whole);
        // Moves the sign to the lowest bit, so that small negative numbers stay short too: 0, -1,
        // 1, -2 become 0, 1, 2, 3.
        Number(std::uint64_t(number) << 1 ^ std::uint64_t(number >> 63));
    }
    void PutValue(std::uint64_t number) { Raw(Unsigned, number); }
    void PutValue(float number) { Raw(Single, number); }
    void PutValue(double number) { Raw(Double, number); }
    void PutValue(const std::string& text) {
        out += char(Text);
        Bytes(text);
    }
    void PutValue(const Data::List& items) {
        out += char(List);
        Number(items.size());
        for (const Data& item : items) Put(item);
    }
    void PutValue(const Data::Map& members) {
        out += char(Map);
        Number(members.size());
        for (const auto& [key, value] : members) Key(key), Put(value);
    }

    bool keepLines;
    std::string out;
    std::vector<Name> keys;
    std::unordered_map<const std::string*, std::size_t> indices;
};

/// Reads Data from bytes. After the first fault it reads nothing more, and `isGood` is false.
class BinaryReader {
public:
    // Keeps pointers into `bytes`, which must outlive the reader.
    BinaryReader(std::string_view bytes, Name file) : at(bytes.data()), end(at + bytes.size()), file(file) {}

    std::optional<Data> ReadAll() {
        if (std::uint8_t head = Byte(); head & ~HasLines) return {};
        else hasLines = head;
        keys.resize(Count());
        for (Name& key : keys) key = Name(Bytes());
        Data root;
        Read(root);
        // Bytes left over after the tree count as a fault too.
        if (!isGood || at != end) return {};
        return root;
    }

private:
    std::uint8_t Byte() { return at != end ? std::uint8_t(*at++) : Fail(); }
    // Moving `at` to the end makes every later `Byte` fail and every later `Count` give 0, so
    // callers may go on for a while without checking. The 0 serves as a value of whatever type
    // they return.
    std::uint8_t Fail() {
        isGood = false;
        at = end;
        return 0;
    }
    std::uint64_t Number() {
        std::uint64_t number = 0;
        for (int shift = 0; shift < 64; shift += 7) {
            std::uint8_t part = Byte();
            number |= std::uint64_t(part & 0x7F) << shift;
            if (part < 0x80) return number;
        }
        // Ten bytes hold any 64-bit number; a tenth that announces another is a fault.
        return Fail();
    }
    /// Reads how many things follow. Each takes at least a byte, so a count above the bytes that are left is wrong.
    std::size_t Count() {
        std::uint64_t count = Number();
        // Adds up the keys, items and members of the whole input. Callers resize their lists
        // before reading the contents, so this total limits the memory that nested counts can
        // claim together.
        things += count;
        return count <= std::uint64_t(end - at) && things <= DataAccess::mostNodes ? count : Fail();
    }
    std::string_view Bytes() {
        std::uint64_t size = Number();
        if (size > std::uint64_t(end - at)) size = Fail();
        // Braces evaluate from left to right, so the view starts at the old `at`. After `Fail`,
        // `size` is 0 and `at` stays at the end.
        return {std::exchange(at, at + size), size};
    }
    template<class T>
    T Raw() {
        T number{};
        if (std::size_t(end - at) < sizeof number) return T(Fail());
        // Copied, because `at` may not be aligned for a T.
        std::memcpy(&number, at, sizeof number);
        at += sizeof number;
        return number;
    }

    void Read(Data& data) {
        std::uint32_t line = hasLines ? std::uint32_t(Number()) : 0;
        // Limits the recursion, which would otherwise exhaust the stack on deeply nested input.
        // `depth` isn't lowered on this way out, as nothing more is read after `Fail`.
        if (++depth > DataAccess::mostDepth) return void(Fail());
        switch (Byte()) {
            case None: break;
            case False: data = false; break;
            case True: data = true; break;
            case Whole: {
                std::uint64_t folded = Number();
                // Undoes the folding of the writer: 3 gives 1 ^ -1 = -2.
                data = std::int64_t(folded >> 1) ^ -std::int64_t(folded & 1);
                break;
            }
            case Unsigned: data = Raw<std::uint64_t>(); break;
            case Single: data = Raw<float>(); break;
            case Double: data = Raw<double>(); break;
            case Text: data = Bytes(); break;
            case List: ReadList(data); break;
            case Map: ReadMap(data); break;
            default: Fail();
        }
        // Set after the value, so that the assignments above can't replace them.
        data.file = file;
        data.line = line;
        --depth;
    }

    void ReadList(Data& data) {
        Data::List& items = data.Items();
        items.resize(Count());
        for (Data& item : items) {
            // Leaves at once after a fault instead of walking through the remaining empty items.
            if (!isGood) return;
            Read(item);
        }
    }

    void ReadMap(Data& data) {
        Data::Map& members = data.Members();
        members.resize(Count());
        for (Data::Member& member : members) {
            std::uint64_t key = Number();
            if (!isGood || key >= keys.size()) return void(Fail());
            member.key = keys[key];
            Read(member.value);
        }
    }

    const char* at;
    const char* end;
    Name file;
    std::vector<Name> keys;
    int depth = 0;
    std::uint64_t things = 0;
    bool hasLines = false;
    bool isGood = true;
};

} // namespace

std::string ToBinary(const Data& data, bool keepLines) { return BinaryWriter(keepLines).Write(data); }

// Returns nothing if the bytes are faulty. `file` is not opened; its name is only noted in each
// value.
std::optional<Data> ParseBinary(std::string_view bytes, std::string_view file) {
    return BinaryReader(bytes, Name(file)).ReadAll();
}

} // namespace engine
