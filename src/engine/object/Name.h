#pragma once

#include <string>
#include <string_view>

namespace engine {

/// A name or tag. Equal texts are stored once, so copying and comparing names is as quick as with pointers.
class Name {
public:
    Name() : text(&Empty()) {}
    Name(std::string_view value);
    Name(const char* value) : Name(std::string_view(value)) {}
    Name(const std::string& value) : Name(std::string_view(value)) {}

    const std::string& Text() const { return *text; }
    operator const std::string&() const { return *text; }
    bool IsEmpty() const { return text->empty(); }

    friend bool operator==(Name a, Name b) { return a.text == b.text; }
    friend bool operator==(Name a, std::string_view b) { return *a.text == b; }
    friend bool operator==(Name a, const char* b) { return *a.text == b; }

private:
    static const std::string& Empty();

    const std::string* text;
};

} // namespace engine
