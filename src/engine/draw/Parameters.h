#pragma once

#include "engine/base/Math.h"

#include <string_view>
#include <vector>

namespace engine {

/// The number behind a shader parameter's name, such as "_AlphaFactor". Look it up once and keep it.
int ParameterId(std::string_view name);

/// Values for shaders, by name. What a shader does not know is kept and has no effect.
class Parameters {
public:
    void Set(int id, float value) { Set(id, Vec4(value, 0, 0, 0)); }
    void Set(int id, Color value) { Set(id, Vec4(value.r, value.g, value.b, value.a)); }
    void Set(int id, Vec4 value);
    void Remove(int id);
    void Clear() { entries.clear(); }

    /// Null when it is not set.
    const Vec4* Find(int id) const;
    float GetFloat(int id, float otherwise = 0) const;
    Color GetColor(int id, Color otherwise = {}) const;
    Vec4 GetVector(int id, Vec4 otherwise = Vec4(0)) const;
    bool IsEmpty() const { return entries.empty(); }

private:
    struct Entry {
        int id;
        Vec4 value;
    };
    std::vector<Entry> entries;
};

/// Default values for shaders, which materials and renderers override. They outlive scenes.
Parameters& GlobalParameters();

} // namespace engine
