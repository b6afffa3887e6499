#pragma once

#include "core/constants/UI.h"
#include "core/types/ComponentTypes.h"

#include <vector>

namespace engine {
class CanvasGroup;
class Image;
class RectTransform;
class Sprite;
}

namespace Vask {

enum class BuffBarSorting : std::int32_t;

/// The icons of a player's present buffs: three rows of five without gaps, in the order of BuffBarSorting.
class HUD_BuffHandler : public Component {
public:
    static constexpr int rows = GameConstants::UI::MAX_BUFF_ROW, iconsInRow = GameConstants::UI::MAX_BUFFS_IN_ONE_ROW;

    Ref<SceneObject> buffTemplate;                  // template of an icon, with a picture somewhere in it
    Ref<engine::RectTransform> buffRect;            // template of a row
    Ref<engine::CanvasGroup> buffBarCanvasGroup;

    /// Builds the rows. On the screen they grow away from the corner in which this player's panel stands. The code counts the
    /// places the other way, because the rows' parent object in the template is mirrored.
    void SetupUITransforms(int playerIndex);
    /// Shows a buff for `ttl` seconds, or without end if `ttl` is 0 or less. A buff that is already shown stays as it is. Without
    /// `show`, removes the buff.
    void ShowBuff(engine::Sprite* buffSprite, bool show, BuffBarSorting sortingType, float ttl);
    void ChangeImage(engine::Sprite* currentBuffSprite, engine::Sprite* newBuffSprite, BuffBarSorting type);

    void Tick() override;

private:
    /// What a place shows.
    struct Buff {
        Ref<engine::Sprite> sprite;                 // null: the place is free
        BuffBarSorting sortingType{};
        float ttl = 0;                              // seconds left
        bool isVisible = true;
    };
    struct Place {
        Ref<engine::Image> image;
        Buff buff;
    };
    /// Where a buff is shown, or where it would go.
    struct Found {
        std::size_t index;
        bool isThere;
    };

    Found Find(const engine::Sprite* sprite, BuffBarSorting sortingType) const;
    static bool HasEnded(Buff& buff, float seconds);
    void ShowAll();

    std::vector<Place> places;                      // in the order of display
};

} // namespace Vask
