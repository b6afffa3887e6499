/*
 * Reads and writes JSON. ParseJson runs a JsonReader, which goes through the text once, with
 * ReadValue calling itself through ReadMap and ReadList; any error is thrown by Fail and becomes a
 * problem with the current line in ParseJson. ToJson walks the Data in the same recursive way and
 * appends to one string. Both directions share the rules for escapes and for infinite numbers, so
 * that texts and numbers read back as they were.
 */
#include "engine/content/DataAccess.h"

#include "engine/base/Text.h"

#include <charconv>
#include <stdexcept>
#include <unordered_set>

namespace engine {

namespace {

class JsonReader {
public:
    // Keeps pointers into the text, which must outlive the reader.
    JsonReader(std::string_view text, Name file) : at(text.data()), end(at + text.size()), file(file) {}

    Data ReadAll() {
        Data root = ReadValue();
        SkipSpace();
        if (at != end) Fail("there is more after the end");
        return root;
    }

    // ParseJson reads this after a failure, so it must stay current while reading.
    int line = 1;

private:
    [[noreturn]] void Fail(const std::string& reason) const { throw std::runtime_error(reason); }

    void SkipSpace() {
        // Counting lines here is enough: a text between quotes can't contain a raw line break, and
        // a word ends before one.
        for (; at != end && (*at == ' ' || *at == '\n' || *at == '\r' || *at == '\t'); ++at) line += *at == '\n';
    }
    // Returns the next character that is no space without stepping over it. After it returns, `at`
    // may be read, and Expect relies on that for its message.
    char Next() {
        SkipSpace();
        if (at == end) Fail("it ends too early");
        return *at;
    }
    bool Take(char wanted) {
        bool isIt = Next() == wanted;
        at += isIt;
        return isIt;
    }
    void Expect(char wanted) {
        if (!Take(wanted)) Fail(ToText("\"", wanted, "\" is expected before \"", *at, "\""));
    }

    Data ReadValue() {
        char first = Next();
        // A list or map can span many lines, and the value should carry the line where it begins.
        std::uint32_t start = line;
        // `nodes` grows over the whole text, while `depth` falls again after each value. The root
        // is level 1, so 100 lists inside each other pass and a value in the innermost one fails.
        if (++nodes > DataAccess::mostNodes) Fail("it is too large");
        if (++depth > DataAccess::mostDepth) Fail("it is nested too deeply");
        Data value = first == '{' ? ReadMap() : first == '[' ? ReadList() : first == '"' ? Data(ReadText()) : ReadWord();
        --depth;
        value.file = file;
        value.line = start;
        return value;
    }

    Data ReadMap() {
        Data::Map members;
        // Equal names share one text, so its address serves as the key. The index is stored
        // because pointers to members would break when the vector grows.
        std::unordered_map<const std::string*, std::size_t> known;
        ++at;
        // The empty map is handled here because the loop demands a name after each comma: {"a":
        // 1,} fails.
        if (Take('}')) return members;
        do {
            if (Next() != '"') Fail("a name in quotes is expected");
            Name key(ReadText());
            Expect(':');
            Data value = ReadValue();
            // A repeated key keeps its first position: {"a": 1, "b": 2, "a": 3} gives a: 3, b: 2.
            auto [earlier, isNew] = known.emplace(&key.Text(), members.size());
            if (isNew) members.push_back({key, std::move(value)});
            else members[earlier->second].value = std::move(value);     // if a key occurs twice, its last value counts
        } while (Take(','));
        Expect('}');
        return members;
    }

    Data ReadList() {
        Data::List items;
        ++at;
        if (Take(']')) return items;
        do items.push_back(ReadValue());
        while (Take(','));
        Expect(']');
        return items;
    }

    Data ReadWord() {
        const char* start = at;
        while (at != end && std::string_view(" \n\r\t,]}:").find(*at) == std::string_view::npos) ++at;
        std::string_view word(start, at - start);
        if (word == "null") return nullptr;
        if (word == "true") return true;
        if (word == "false") return false;
        // Hexadecimal numbers are no JSON, so they are refused before NumberFromText sees them.
        Data number = word.starts_with("0x") ? Data() : NumberFromText(word);
        if (number.IsNone()) Fail(ToText("\"", word.substr(0, 40), "\" is no value"));
        return number;
    }

    std::string ReadText() {
        std::string text;
        // The step forward passes the opening quote at first, and later the last character of an
        // escape, where AppendEscaped leaves `at`.
        for (++at;; ++at) {
            const char* plain = at;
            while (at != end && *at != '"' && *at != '\\' && *at != '\n') ++at;
            // Stretches without escapes are copied in one piece.
            text.append(plain, at);
            if (at == end || *at == '\n') Fail("a text has no closing quote");
            if (*at == '"') break;
            // A backslash may be the last character, and AppendEscaped reads the one behind it.
            if (++at == end) Fail("it ends too early");
            AppendEscaped(text);
        }
        ++at;
        return text;
    }

    void AppendEscaped(std::string& text) {
        // The two texts belong together by position: "n" has index 5, and so has the line break. A
        // change to one needs the same change to the other.
        constexpr std::string_view letters = "\"\\/bfnrt", meanings = "\"\\/\b\f\n\r\t";
        if (std::size_t index = letters.find(*at); index != letters.npos) return void(text += meanings[index]);
        if (*at != 'u') Fail(ToText("\"\\", *at, "\" means nothing"));
        std::uint32_t code = ReadHex();
        if (code >= 0xD800 && code < 0xDC00 && end - at > 2 && at[1] == '\\' && at[2] == 'u') {
            at += 2;
            std::uint32_t low = ReadHex();
            code = low >= 0xDC00 && low < 0xE000 ? 0x10000 + ((code - 0xD800) << 10) + (low - 0xDC00) : 0xFFFD;
        } else if (code >= 0xD800 && code < 0xE000) {
            // Half of a pair on its own can't be written in UTF-8.
            code = 0xFFFD;
        }
        AppendUtf8(text, code);
    }

    std::uint32_t ReadHex() {
        std::uint32_t code = 0;
        // `at` stands on the "u", so five characters must be left. from_chars stops at the first
        // one that is no digit, which the comparison with `at + 5` notices.
        if (end - at < 5 || std::from_chars(at + 1, at + 5, code, 16).ptr != at + 5) Fail("four hexadecimal digits are expected");
        at += 4;
        return code;
    }

    static void AppendUtf8(std::string& text, std::uint32_t code) {
        if (code < 0x80) return void(text += char(code));
        int following = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        constexpr std::uint8_t leads[] = {0, 0xC0, 0xE0, 0xF0};
        // The first byte tells the length and holds the highest bits, and each further byte takes
        // 6 more. 0x20AC needs two further bytes and becomes E2 82 AC.
        text += char(leads[following] | code >> 6 * following);
        while (following-- > 0) text += char(0x80 | (code >> 6 * following & 0x3F));
    }

    const char* at;
    const char* end;
    Name file;
    int depth = 0;
    std::size_t nodes = 0;
};

void AppendQuoted(std::string& out, std::string_view text) {
    out += '"';
    for (char c : text) {
        constexpr std::string_view meanings = "\"\\\b\f\n\r\t", letters = "\"\\bfnrt";
        if (std::size_t index = meanings.find(c); index != meanings.npos) (out += '\\') += letters[index];
        else if (static_cast<unsigned char>(c) >= 0x20) out += c;
        else {
            constexpr char digits[] = "0123456789abcdef";
            ((out += "\\u00") += digits[c >> 4]) += digits[c & 15];
        }
    }
    out += '"';
}

void AppendJson(std::string& out, const Data& data) {
    using enum Data::Kind;
    char separator = 0;
    // The first call writes the bracket and later ones a comma. If there are no entries it isn't
    // called, so both brackets are written at the end.
    auto next = [&](char opening) { out += std::exchange(separator, ',') ? ',' : opening; };
    switch (data.GetKind()) {
        case None: out += "null"; break;
        case Bool: out += data.Bool() ? "true" : "false"; break;
        case Text: AppendQuoted(out, data.Text()); break;
        case List:
            for (const Data& item : data) next('['), AppendJson(out, item);
            out += data.Count() ? "]" : "[]";
            break;
        case Map:
            for (const auto& [key, value] : data.Members()) {
                next('{');
                AppendQuoted(out, key.Text());
                out += ':';
                AppendJson(out, value);
            }
            out += data.Count() ? "}" : "{}";
            break;
        default:
            // JSON has no notation for NaN, so it becomes null and doesn't read back as a number.
            if (data.Number() != data.Number()) out += "null";
            else if (std::isinf(data.Number())) out += data.Number() > 0 ? "1e999" : "-1e999";      // read back as infinite
            else AppendNumber(out, data);
    }
}

} // namespace

void AppendNumber(std::string& out, const Data& number) {
    std::visit([&](const auto& held) {
        using Held = std::decay_t<decltype(held)>;
        // bool is arithmetic in C++, but std::to_chars doesn't accept it. For data that is no
        // number nothing is appended.
        if constexpr (std::is_arithmetic_v<Held> && !std::is_same_v<Held, bool>) {
            // Enough for the longest results: 20 characters for a 64-bit integer and 24 for a
            // double.
            char digits[32];
            out.append(digits, std::to_chars(digits, digits + sizeof digits, held).ptr);
        }
    }, DataAccess::Value(number));
}

std::optional<Data> ParseJson(std::string_view text, std::string_view file, Problems& problems) {
    // Stands outside the try block, because the handler needs its line.
    JsonReader reader(text, Name(file));
    try {
        return reader.ReadAll();
    } catch (const std::runtime_error& error) {
        problems.AddAt(ToText(file, ":", reader.line), error.what());
        return {};
    }
}

std::string ToJson(const Data& data) {
    std::string json;
    AppendJson(json, data);
    return json;
}

} // namespace engine
