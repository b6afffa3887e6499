#pragma once

namespace engine {

/// Keeps only those pictures and sounds in memory that are in use. Being named in a record or a template does not count as use.
class Holdings {
public:
    /// Loads the textures that components of the open scenes refer to, except those of inactive UI objects. Frees all other
    /// textures, and the sounds that no component refers to and AudioClip::LoadData has not asked for since the last call. What
    /// is needed after all is read again then. Call it when scenes have been unloaded or loaded.
    static void FitToScenes();
};

} // namespace engine
