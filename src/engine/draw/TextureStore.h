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
    /// Returns how many textures were destroyed or lost their place. When that number grows, a kept `DrawList` is out of date.
    static int Losses();
    static void NoteChange(const Texture& texture, const Texture::Area& area);
    /// Of all textures that come from files, keeps only these on the device, and sends them there at once.
    static void HoldOnly(std::vector<const Texture*> textures);

    /// Sends what is new in an array to the device, and returns its OpenGL name.
    static unsigned Upload(int array);
    /// The memory of all arrays on the device, with free room and smaller copies; without a device, what they would take there.
    static std::size_t Bytes();
    /// Call it when the OpenGL context ends: everything must be sent again to the next one.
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
