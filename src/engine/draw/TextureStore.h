#pragma once

#include "engine/draw/Texture.h"

namespace engine {

/// Where textures lie on the graphics device. Atlas pages share one array, so that what uses different ones can still
/// be drawn together, and those that are not full lie one after another in a layer of it;
/// every other texture is an array of its own. The places are given out without a device too.
class TextureStore {
public:
    struct Place {
        int array;
        int layer;      // of the texture's first one
        float shift;    // to be added to the second of its coordinates, which counts from below
    };
    static Place Find(const Texture& texture);
    static void Forget(const Texture& texture);
    /// Of the textures that come from files, only these are on the device afterwards.
    static void HoldOnly(std::vector<const Texture*> textures);

    /// The OpenGL name of an array, with everything that is new in it.
    static unsigned Upload(int array);
    /// Of all arrays, with their smaller levels and their free layers.
    static std::size_t BytesOnDevice();
    /// The device has gone with all that was on it.
    static void ForgetDevice();

private:
    struct Array;
    static std::vector<Array>& Arrays();
    static int FreeArray(const Texture& texture);
    static void TakeFreeRows(Array& array, const Texture& texture);
    static void Reserve(Array& array);
    static void Send(Array& array, const Texture& texture);
    static void SendAll(Array& array, const Texture& texture);
};

} // namespace engine
