#pragma once

namespace engine {

/// Keeps only those pictures and sounds in memory that are in use. Being named in a record or a template does not count as use.
class Holdings {
public:
    /// Call it when scenes have been unloaded or loaded. Loads the image files that components of the open scenes refer to, and
    /// frees all others. Also frees the sounds that no such component refers to, except those for which AudioClip::LoadData was
    /// called shortly before. Components of inactive UI objects do not count. What was freed is read again when needed.
    static void FitToScenes();
};

} // namespace engine
