#pragma once

#include "core/types/ComponentTypes.h"

#include <string_view>
#include <vector>

namespace Vask {

/// Where what a skill brings into play waits, out of every camera's sight.
inline constexpr Vec3 hidingPlace{666, -666, -666};

/// The object of the battle area below which it waits.
SceneObject* SkillObjectParent();
/// A copy of a template there, in the hiding place. Null, with a message, when there is no template.
SceneObject* MakeParked(const SceneObject* prefab);
SceneObject* MakeParked(std::string_view resourcePath);

/// Mines, clouds, rocks: made once, and used in turn. When all are in play, the one that has been for longest comes again.
///
///     mines.Fill("Prefabs/PilotSystem/Airmine_Allies", 16);
///     for (auto& mine : mines) mine->Setup({…});
///     mines.Next()->Spawn(…);
template<class T>
class ParkedRing {
public:
    /// `source` is a template or its path; T stands at its top.
    template<class Source>
    void Fill(const Source& source, int count) {
        for (int i = 0; i < count; ++i) {
            SceneObject* made = MakeParked(source);
            if (!made) return;
            Add(made->template GetOrAdd<T>());
        }
    }
    void Add(T* item) { items.push_back(item); }

    /// None when there are none.
    Ref<T> Next() { return items.empty() ? nullptr : items[std::exchange(next, (next + 1) % items.size())]; }

    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }

private:
    std::vector<Ref<T>> items;
    std::size_t next = 0;
};

} // namespace Vask
