#pragma once

#include "core/types/ComponentTypes.h"

#include <string_view>
#include <vector>

namespace Vask {

/// Where the objects of skills wait until they come into play, out of every camera's sight.
inline constexpr Vec3 hidingPlace{666, -666, -666};

/// Returns the object in the battle area below which skills put the objects that they make, except for those that an aircraft
/// carries. Null if there is no battle area.
SceneObject* SkillObjectParent();
/// Makes a copy of a template at the hiding place. If there is no template, logs an error and returns null.
SceneObject* MakeParked(const SceneObject* prefab);
SceneObject* MakeParked(std::string_view resourcePath);

/// A skill's mines, clouds, rocks or the like, which are made once and then used again and again. Next returns them strictly in
/// turn, whether or not the next one is still in play.
///
///     mines.Fill("Prefabs/PilotSystem/Airmine_Allies", 16);
///     for (auto& mine : mines) mine->Setup({…});
///     mines.Next()->Spawn(…);
template<class T>
class ParkedRing {
public:
    /// Makes `count` copies of `source`, a template or its path. Adds a T to each copy's top object, unless it has one.
    template<class Source>
    void Fill(const Source& source, int count) {
        for (int i = 0; i < count; ++i) {
            SceneObject* made = MakeParked(source);
            if (!made) return;
            Add(made->template GetOrAdd<T>());
        }
    }
    void Add(T* item) { items.push_back(item); }

    /// Returns the object whose turn it is, or null if there are none.
    Ref<T> Next() { return items.empty() ? nullptr : items[std::exchange(next, (next + 1) % items.size())]; }

    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

private:
    std::vector<Ref<T>> items;
    std::size_t next = 0;
};

} // namespace Vask
