#pragma once

#include "engine/draw/Texture.h"

namespace engine {

/// Where textures lie on the graphics device. Pictures with a margin lie side by side in one array, so that any of them can
/// be drawn together; every other texture is an array of its own. The places are given out without a device too.
class TextureStore {
public:
    static const TexturePlace& Find(const Texture& texture) {
        if (texture.place.array < 0) GivePlace(texture);
        return texture.place;
    }
    static void Forget(const Texture& texture);
    /// How often a texture has gone. What was gathered before that cannot be drawn any more.
    static int Losses();
    static void NoteChange(const Texture& texture, const Texture::Area& area);
    /// Of the textures that come from files, only these are on the device afterwards.
    static void HoldOnly(std::vector<const Texture*> textures);

    /// The OpenGL name of an array, with everything that is new in it.
    static unsigned Upload(int array);
    /// Of all arrays, with their smaller levels and their free room. Without a device, what they would take there.
    static std::size_t Bytes();
    /// The device has gone with all that was on it.
    static void ForgetDevice();

private:
    struct Array;
    static std::vector<Array>& Arrays();
    static void GivePlace(const Texture& texture);
    static int FreeArray(const Texture& texture, bool isShared);
    static void PutBesideOthers(Array& array, const Texture& texture);
    static void NoteAll(Array& array, const Texture& texture);
    static void Reserve(Array& array);
    static void SendChanges(Array& array);
    static void Send(const Array& array, const Texture& texture);
};

} // namespace engine
