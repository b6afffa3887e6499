#pragma once

namespace engine {

/// Keeps only those pictures and sounds in memory that are in use. Being named in a record or a template does not count as use.
class Holdings {
public:
    /// Loads the textures that components of the open scenes refer to, and frees all others. Also frees the sounds that no such
    /// component refers to, unless AudioClip::LoadData has asked for them since the last call. Components of inactive UI objects
    /// do not count. What was freed is read again when it is needed. Call it when scenes have been unloaded or loaded.
    static void FitToScenes();
};

} // namespace engine
