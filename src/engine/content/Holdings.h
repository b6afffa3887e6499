#pragma once

namespace engine {

/// Pictures and sounds take memory only while they are in use: naming one, in a record or a template, costs nothing.
class Holdings {
public:
    /// For the end of a load. The textures that the components of all open scenes name are put on the graphics device,
    /// also those of what is switched off, but not those of closed screens; the other textures, and the sounds that nobody
    /// names or has asked for, are let go. What is needed after all is read again then.
    static void FitToScenes();
};

} // namespace engine
