/*
 * Converts vectors, rotations, rectangles, colours, curves, gradients and ranges between `Data`
 * and memory. `ReadSmallValue` and `WriteSmallValue` choose by kind and cast the untyped pointer,
 * so the kind must match what it points to. The readers accept several short forms, build the
 * result aside and store it only on success, so that a failed read leaves the old value. Plain
 * groups of numbers pass through `ReadNumbers` and `WriteNumbers`, and ranges try the readers of
 * single values before those of curves or gradients.
 */
#include "engine/content/SmallValues.h"

#include "engine/object/Fields.h"

#include <charconv>

namespace engine {

namespace {

/// Reads numbers from a list of at least `least`, or from a map with these names. Returns false, and changes nothing, if it
/// can't.
bool ReadNumbers(const Data& data, std::span<float> numbers, std::span<const std::string_view> names, std::size_t least) {
    // Begins with the present values, so what the data leaves out is kept: over (1, 2, 3), the
    // list [4, 5] gives (4, 5, 3) and the map {y: 5} gives (1, 5, 3). `least` binds lists only; a
    // map may name as few numbers as it likes.
    std::vector<float> read(numbers.begin(), numbers.end());
    if (data.IsList()) {
        if (data.Count() < least || data.Count() > numbers.size()) return false;
        for (std::size_t i = 0; i < data.Count(); ++i) {
            if (!data.Items()[i].IsNumber()) return false;
            read[i] = data.Items()[i].Float();
        }
    } else if (data.IsMap()) {
        for (const auto& [key, value] : data.Members()) {
            auto found = std::find(names.begin(), names.end(), key.Text());
            if (found == names.end() || !value.IsNumber()) return false;
            // The place of the key in `names` is the index of its number, so both must have the
            // same order.
            read[found - names.begin()] = value.Float();
        }
    } else {
        return false;
    }
    std::copy(read.begin(), read.end(), numbers.begin());
    return true;
}

constexpr std::string_view xyzw[] = {"x", "y", "z", "w"};
constexpr std::string_view rgba[] = {"r", "g", "b", "a"};
constexpr std::string_view rectNames[] = {"x", "y", "width", "height"};
constexpr std::string_view keyNames[] = {"time", "value", "inTangent", "outTangent"};

// Writes a list such as [1, 2] in the readable form and a map such as {x: 1, y: 2} otherwise.
// `names` must hold at least `count` names.
template<std::size_t count>
Data WriteNumbers(const float (&numbers)[count], const std::string_view* names, DataForm form) {
    Data data;
    for (std::size_t i = 0; i < count; ++i)
        if (form == DataForm::Readable) data.Add(numbers[i]);
        else data.Set(names[i], numbers[i]);
    return data;
}

// ---- colours

/// Reads "#RGB", "#RGBA", "#RRGGBB" or "#RRGGBBAA".
bool ReadHexColor(std::string_view text, Color& color) {
    if (!text.starts_with('#')) return false;
    text.remove_prefix(1);
    bool isShort = text.size() == 3 || text.size() == 4;
    if (!isShort && text.size() != 6 && text.size() != 8) return false;
    std::uint32_t all = 0;
    // Parsing must reach the end of the text, so "#12G" is refused although it begins with digits.
    if (std::from_chars(text.data(), text.data() + text.size(), all, 16).ptr != text.data() + text.size()) return false;
    int bits = isShort ? 4 : 8;
    float most = isShort ? 15.0f : 255.0f;
    // Without alpha digits the colour is opaque: "#F80" is read as 0xF80, then shifted and filled
    // to 0xF80F. From here on there are four parts in either case.
    if (text.size() == 3 || text.size() == 6) all = all << bits | std::uint32_t(most);
    // Part 0 is the lowest and holds alpha. For 0xF80F, part(2) is 0xF80F >> 8 & 15 = 8, which
    // gives 8 / 15 = 0.533 for green.
    auto part = [&](int index) { return float(all >> index * bits & std::uint32_t(most)) / most; };
    color = {part(3), part(2), part(1), part(0)};
    return true;
}

bool ReadColor(const Data& data, Color& color) {
    if (data.IsText()) return ReadHexColor(data.Text(), color);
    // A list of three numbers means an opaque colour, while a map without `a` keeps the alpha that
    // was there.
    float numbers[] = {color.r, color.g, color.b, data.IsList() ? 1.0f : color.a};
    if (!ReadNumbers(data, numbers, rgba, 3)) return false;
    color = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return true;
}

// The readable form is hexadecimal only if that loses nothing; otherwise the numbers are written.
Data WriteColor(const Color& color, DataForm form) {
    const float parts[] = {color.r, color.g, color.b, color.a};
    if (form == DataForm::Readable) {
        constexpr char digits[] = "0123456789ABCDEF";
        std::string text = "#";
        for (float part : parts) {
            // Parts outside 0 to 1, and NaN, get byte 0, which then differs from the part and
            // leads to numbers.
            int byte = part >= 0 && part <= 1 ? int(part * 255 + 0.5f) : 0;
            // Compares with the same division that `ReadHexColor` does. For 0.5 the byte is 128,
            // but 128 / 255 is 0.502, so the colour is written as numbers.
            if (float(byte) / 255.0f != part) return WriteNumbers(parts, rgba, form);
            (text += digits[byte >> 4]) += digits[byte & 15];
        }
        // The text has all eight digits here, so a final "FF" is the alpha of an opaque colour,
        // which the reader adds by itself.
        if (text.ends_with("FF")) text.resize(7);
        return text;
    }
    return WriteNumbers(parts, rgba, form);
}

// ---- curves and gradients

bool ReadCurveKeys(const Data& data, bool isEased, Curve& curve) {
    // Reads keys of a time and a value, with both tangents or neither; three numbers are refused,
    // since one tangent would be missing. If no key has tangents and `isEased` is false, they are
    // computed so that the curve runs straight from key to key. Otherwise a tangent that isn't
    // given is 0.
    std::vector<CurveKey> keys;
    bool hasTangents = false;
    for (const Data& item : data) {
        float numbers[4] = {};
        if (!ReadNumbers(item, numbers, keyNames, 2) || item.Count() == 3) return false;
        hasTangents |= item.Count() == 4;
        keys.push_back({numbers[0], numbers[1], numbers[2], numbers[3]});
    }
    // Refuses maps and single values; an empty list passes and gives a curve without keys.
    if (!data.IsList()) return false;
    if (!hasTangents && !isEased) {
        // Slopes are taken between neighbours, so the keys must be in order of time first. The
        // stable sort keeps the given order of keys at the same time, which matters for a jump.
        std::stable_sort(keys.begin(), keys.end(), [](const CurveKey& a, const CurveKey& b) { return a.time < b.time; });
        for (std::size_t i = 1; i < keys.size(); ++i) {
            float length = keys[i].time - keys[i - 1].time;
            // Both ends of a stretch get its slope: from (0, 0) to (2, 4) it is 4 / 2 = 2. Keys at
            // the same time get 0 instead of a division by zero.
            keys[i].inTangent = keys[i - 1].outTangent = length > 0 ? (keys[i].value - keys[i - 1].value) / length : 0;
        }
    }
    curve.SetKeys(std::move(keys));
    return true;
}

// Accepts nothing at all for a default curve, a number for a constant one, a word for a ready-made
// one, {ease: keys} or a plain list of keys. With `ease`, no other key may stand beside it.
bool ReadCurve(const Data& data, Curve& curve) {
    if (data.IsNone()) curve = Curve();
    else if (data.IsNumber()) curve = Curve::Constant(data.Float());
    else if (data.Text() == "linear") curve = Curve::Linear();
    else if (data.Text() == "ease") curve = Curve::EaseInOut();
    else if (const Data* eased = data.Find("ease")) return data.Count() == 1 && ReadCurveKeys(*eased, true, curve);
    else return ReadCurveKeys(data, false, curve);
    return true;
}

// Writes all four numbers of each key, so that reading takes the tangents as they are and doesn't
// compute them anew. Starting from an empty list keeps a curve without keys readable.
Data WriteCurve(const Curve& curve, DataForm form) {
    Data keys = Data::EmptyList();
    for (const CurveKey& key : curve.Keys()) {
        const float numbers[] = {key.time, key.value, key.inTangent, key.outTangent};
        keys.Add(WriteNumbers(numbers, keyNames, form));
    }
    return keys;
}

/// Reads [[time, value], …].
template<class Key, class Read>
bool ReadTimed(const Data& data, std::vector<Key>& keys, const Read& read) {
    for (const Data& item : data) {
        if (item.Count() != 2 || !item.IsList() || !item.Items()[0].IsNumber()) return false;
        Key& key = keys.emplace_back();
        key.time = item.Items()[0].Float();
        if (!read(item.Items()[1], key)) return false;
    }
    return data.IsList();
}

// Accepts a map of separate `colors` and `alphas`, a single colour as text, a list of colours with
// times, or a list of bare colours. In all forms but the map, the alphas come from the colours
// themselves.
bool ReadGradient(const Data& data, Gradient& gradient) {
    std::vector<Gradient::ColorKey> colors;
    std::vector<Gradient::AlphaKey> alphas;
    auto readColor = [](const Data& from, Gradient::ColorKey& key) { return ReadColor(from, key.color); };
    if (data.IsMap()) {
        auto readAlpha = [](const Data& from, Gradient::AlphaKey& key) {
            key.alpha = from.Float();
            return from.IsNumber();
        };
        const Data* colorList = data.Find("colors");
        const Data* alphaList = data.Find("alphas");
        // The count equals the number of known keys found, so any other key makes this fail:
        // {colors: …, mode: …} has 2 members but only 1 known.
        if (data.Count() != std::size_t(bool(colorList)) + bool(alphaList)) return false;
        if (colorList && !ReadTimed(*colorList, colors, readColor)) return false;
        if (alphaList && !ReadTimed(*alphaList, alphas, readAlpha)) return false;
    } else {
        Data single = Data::EmptyList();
        if (data.IsText()) single.Add(data);
        // A single colour is treated as a list of one, so that the code below needs no case for
        // it.
        const Data& list = data.IsText() ? single : data;
        if (list.Count() == 0) return false;
        if (!ReadTimed(list, colors, readColor)) {
            // Not a list of timed colours, so it is read as bare colours; `assign` also throws
            // away the keys of the failed attempt.
            colors.assign(list.Count(), {});
            for (std::size_t i = 0; i < colors.size(); ++i) {
                if (!ReadColor(list.Items()[i], colors[i].color)) return false;
                // Spreads the colours evenly: three get the times 0, 0.5 and 1. A single one gets
                // 0, as the division would be by zero.
                colors[i].time = colors.size() > 1 ? float(i) / float(colors.size() - 1) : 0;
            }
        }
        // Gives alpha its own keys at the same times, so that ["#FFF", "#F000"] fades from opaque
        // white to clear red.
        for (const Gradient::ColorKey& key : colors) alphas.push_back({key.color.a, key.time});
    }
    gradient.SetKeys(std::move(colors), std::move(alphas));
    return true;
}

// Uses the map form, since colours and alphas may have keys at different times. Both begin as
// empty lists because `ReadTimed` accepts only lists.
Data WriteGradient(const Gradient& gradient, DataForm form) {
    Data colors = Data::EmptyList(), alphas = Data::EmptyList();
    for (const auto& [color, time] : gradient.ColorKeys()) colors.Add(Data::List{time, WriteColor(color, form)});
    for (const auto& [alpha, time] : gradient.AlphaKeys()) alphas.Add(Data::List{time, alpha});
    return Data::Map{{"colors", colors}, {"alphas", alphas}};
}

// ---- ranges

template<class Value, class Track, class ReadValue, class ReadTrack>
bool ReadRange(const Data& data, MinMax<Value, Track>& range, const ReadValue& readValue, const ReadTrack& readTrack) {
    Value low{}, high{};
    Track lowTrack, highTrack;
    const Data* min = data.Find("min");
    const Data* max = data.Find("max");
    if (min && max && data.Count() == 2) {
        if (readValue(*min, low) && readValue(*max, high)) range = {low, high};
        else if (readTrack(*min, lowTrack) && readTrack(*max, highTrack)) range = {lowTrack, highTrack};
        else return false;
    } else if (readValue(data, high)) {
        range = high;
    } else if (readTrack(data, highTrack)) {
        range = highTrack;
    } else {
        return false;
    }
    return true;
}

// Writes `number` even if it returns false, so callers should pass a variable of their own.
bool ReadNumber(const Data& data, float& number) {
    number = data.Float();
    return data.IsNumber();
}

bool ReadNumberRange(const Data& data, MinMaxCurve& range) {
    // The short form [1, 3] means a random range from 1 to 3 in the manner of {min: 1, max: 3}.
    // `ReadRange` would refuse it, since curve keys must be lists or maps themselves.
    if (data.IsList() && data.Count() == 2 && data.Items()[0].IsNumber() && data.Items()[1].IsNumber()) {
        range = {data.Items()[0].Float(), data.Items()[1].Float()};
        return true;
    }
    return ReadRange(data, range, ReadNumber, ReadCurve);
}

// Writes only the members that the mode uses, in the shape from which `ReadRange` finds the same
// mode again. A single constant is kept in `max`.
template<class Value, class Track, class WriteValue, class WriteTrack>
Data WriteRange(const MinMax<Value, Track>& range, const WriteValue& value, const WriteTrack& track) {
    switch (range.mode) {
        case MinMaxMode::TwoConstants: return Data::Map{{"min", value(range.min)}, {"max", value(range.max)}};
        case MinMaxMode::OverTime: return track(range.maxOverTime);
        case MinMaxMode::TwoOverTime: return Data::Map{{"min", track(range.minOverTime)}, {"max", track(range.maxOverTime)}};
        default: return value(range.max);
    }
}

// ---- vectors

template<class Vector, int count>
bool ReadVector(const Data& data, Vector& vector) {
    float numbers[count];
    for (int i = 0; i < count; ++i) numbers[i] = vector[i];
    // Two numbers are enough for longer vectors, whose other parts stay as they were. The span is
    // cut to `count`, so a map for a Vec2 can't name z.
    if (!ReadNumbers(data, numbers, std::span(xyzw, count), std::min(count, 2))) return false;
    for (int i = 0; i < count; ++i) vector[i] = numbers[i];
    return true;
}

bool ReadRotation(const Data& data, Quat& rotation) {
    // Starts from no rotation and not from the present one, unlike the vectors.
    float numbers[4] = {0, 0, 0, 1};
    if (!ReadNumbers(data, numbers, xyzw, 3)) return false;
    // Three numbers in a list are angles in degrees. Four numbers, or a map, are the parts of the
    // quaternion, which the constructor takes with w first although the data has it last.
    if (data.IsList() && data.Count() == 3) rotation = FromEuler({numbers[0], numbers[1], numbers[2]});
    else rotation = Quat(numbers[3], numbers[0], numbers[1], numbers[2]);
    return true;
}

bool ReadRect(const Data& data, Rect& rect) {
    float numbers[] = {rect.x, rect.y, rect.width, rect.height};
    // A list must have all four numbers, but a map may change just some, as {width: 5} does.
    if (!ReadNumbers(data, numbers, rectNames, 4)) return false;
    rect = {numbers[0], numbers[1], numbers[2], numbers[3]};
    return true;
}

} // namespace

// Returns an empty text on success, otherwise the form that was expected, which the caller can put
// into its message.
std::string_view ReadSmallValue(const Data& data, FieldKind kind, void* value) {
    auto unless = [](bool isRead, std::string_view expected) { return isRead ? std::string_view() : expected; };
    switch (kind) {
        case FieldKind::Vec2: return unless(ReadVector<Vec2, 2>(data, *static_cast<Vec2*>(value)), "[x, y]");
        case FieldKind::Vec3: return unless(ReadVector<Vec3, 3>(data, *static_cast<Vec3*>(value)), "[x, y, z]");
        case FieldKind::Vec4: return unless(ReadVector<Vec4, 4>(data, *static_cast<Vec4*>(value)), "[x, y, z, w]");
        case FieldKind::Quat: return unless(ReadRotation(data, *static_cast<Quat*>(value)), "[x, y, z] in degrees");
        case FieldKind::Rect: return unless(ReadRect(data, *static_cast<Rect*>(value)), "[x, y, width, height]");
        case FieldKind::Color: return unless(ReadColor(data, *static_cast<Color*>(value)), "a colour like \"#FF8000\"");
        case FieldKind::Curve:
            return unless(ReadCurve(data, *static_cast<Curve*>(value)), "a curve, [[time, value], …], linear or ease");
        case FieldKind::Gradient:
            return unless(ReadGradient(data, *static_cast<Gradient*>(value)),
                          "a gradient, [\"#FFF\", \"#F000\"] or [[time, colour], …]");
        case FieldKind::MinMaxCurve:
            return unless(ReadNumberRange(data, *static_cast<MinMaxCurve*>(value)), "a number, [min, max] or a curve");
        case FieldKind::MinMaxGradient:
            return unless(ReadRange(data, *static_cast<MinMaxGradient*>(value), ReadColor, ReadGradient),
                          "a colour, {min: …, max: …} or a gradient");
        // Kinds without a short form count as a failure and leave `value` untouched.
        default: return "another kind of value";
    }
}

Data WriteSmallValue(FieldKind kind, const void* value, DataForm form) {
    auto color = [&](const Color& from) { return WriteColor(from, form); };
    auto curve = [&](const Curve& from) { return WriteCurve(from, form); };
    auto gradient = [&](const Gradient& from) { return WriteGradient(from, form); };
    // The array takes its length from the number of arguments, so a Vec2 is written with two
    // numbers and a Vec4 with four.
    auto numbers = [&](auto... parts) { return WriteNumbers({parts...}, xyzw, form); };
    switch (kind) {
        case FieldKind::Vec2: return numbers(static_cast<const Vec2*>(value)->x, static_cast<const Vec2*>(value)->y);
        case FieldKind::Vec3: {
            const Vec3& v = *static_cast<const Vec3*>(value);
            return numbers(v.x, v.y, v.z);
        }
        case FieldKind::Vec4: {
            const Vec4& v = *static_cast<const Vec4*>(value);
            return numbers(v.x, v.y, v.z, v.w);
        }
        case FieldKind::Quat: {
            const Quat& q = *static_cast<const Quat*>(value);
            // Writes four parts and not angles, so `ReadRotation` takes them as a quaternion.
            return numbers(q.x, q.y, q.z, q.w);
        }
        case FieldKind::Rect: {
            const Rect& r = *static_cast<const Rect*>(value);
            return WriteNumbers({r.x, r.y, r.width, r.height}, rectNames, form);
        }
        case FieldKind::Color: return color(*static_cast<const Color*>(value));
        case FieldKind::Curve: return curve(*static_cast<const Curve*>(value));
        case FieldKind::Gradient: return gradient(*static_cast<const Gradient*>(value));
        case FieldKind::MinMaxCurve:
            return WriteRange(*static_cast<const MinMaxCurve*>(value), [](float number) { return Data(number); }, curve);
        case FieldKind::MinMaxGradient: return WriteRange(*static_cast<const MinMaxGradient*>(value), color, gradient);
        // Other kinds give empty data.
        default: return {};
    }
}

} // namespace engine
