#pragma once

#include "engine/draw/Sprite.h"
#include "engine/object/Enum.h"
#include "engine/ui/Graphic.h"

namespace engine {

ENUM(ImageType,
     Simple,        // stretched, but the borders of the sprite keep their size
     Tiled,         // repeated at its own size
     Filled)        // a part of it, by `fillAmount`

ENUM(FillMethod, Horizontal, Vertical, Radial)

/// A sprite, or a plain rectangle without one.
class Image : public Graphic {
public:
    Ref<Sprite> sprite;
    ImageType type = ImageType::Simple;
    FillMethod fillMethod = FillMethod::Horizontal;
    float fillAmount = 1;           // how much of a `Filled` image is drawn, 0..1; other values are kept, but drawn as 0 or 1
    bool fillsBackwards = false;    // from the right, from the top, or counter-clockwise
    float fillStart = 0;            // where a radial image starts: degrees clockwise from the top
    bool keepsAspect = false;       // keeps the sprite's proportions: as large as fits, in the middle
    Ref<Sprite> shownInstead;       // if not null, drawn in place of `sprite`; buttons set this to show their state

    Vec2 PreferredSize() const override;
    void SetNativeSize();

protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;

private:
    const Sprite* Shown() const { return shownInstead ? shownInstead.Get() : sprite.Get(); }
    Rect Place() const;
};

/// Shows any texture, such as a video, a camera's picture, or a graph that the program draws.
class RawImage : public Graphic {
public:
    Ref<Texture> texture;
    Rect uvRect{0, 0, 1, 1};

    Vec2 PreferredSize() const override;
    void SetNativeSize();

protected:
    void Build(GraphicMesh& mesh, const Canvas& canvas, Color tint) const override;
};

} // namespace engine
