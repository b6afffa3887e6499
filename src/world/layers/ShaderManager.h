#pragma once

#include "core/update/UpdateBase.h"

#include <string>
#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class Aircraft;

/// Tints all sprites of an object. Callers add a colour action for a tint and remove it by its id. The action with the highest
/// priority shows, and colours fade into each other.
class ShaderManager : public UpdateBaseMono {
public:
    static constexpr int LOW_PRIORITY = 10;
    static constexpr int MEDIUM_PRIORITY = 20;
    static constexpr int HIGH_PRIORITY = 30;
    static constexpr int Refused = -1;

    struct ColorAction {
        int priority = 0;
        int ID = Refused;
        std::vector<Color> colors;      // shown in turn
        float lerpTime = 0.5f;          // seconds from one to the next
        bool useAlpha = true;           // the colour's alpha counts, and the shader gets it as "_AlphaFactor"
        bool overwriteAlpha = false;    // the colour's alpha counts, but "_AlphaFactor" stays as it is
        float saturation = 0;
        float removeTime = -1;          // seconds until the action ends; below 0 for no end
        std::size_t colorPointer = 0;

        const Color& GetCurrentColor() const { return colors[colorPointer]; }
        const Color& GetNextColor();
    };

    /// Finds the sprites to tint. An aircraft that comes out of its pool calls only ResetShaderManager. Without `defaultVisible`
    /// only tints make the sprites visible. Exceptions are names of objects that keep their colours.
    void Initialize(bool defaultVisible, const std::vector<std::string>& startExceptions = {});

    /// Returns the id of the new action. Returns Refused if there are no colours, or if the object is already tinted and
    /// `alwaysAdd` is false. With a `removeTime` above 0 the action ends after so many seconds.
    int AddColorAction(int priority, float lerpTime, bool useAlpha, float saturation, float removeTime, bool alwaysAdd,
                       bool overwriteColorAlpha, std::vector<Color> colors);
    /// Returns false if there is no such action, but true for Refused.
    bool RemoveColorAction(int id);
    bool RemoveColorAction(int id, float removeTime);
    /// The priority of the action that shows.
    int GetCurrentlyHeighestPriority() const { return currentPriority; }
    /// Removes all tints at once.
    void ResetShaderManager();

    /// Keeps the colours of objects with these names, and of all with the tag "KeepMaterial".
    void AddException(const std::vector<std::string>& names);
    void AddException(const std::vector<SceneObject*>& objects);
    /// Stops tinting the active sprites of this object and its children, because another class colours them.
    void RemoveRenderers(const SceneObject* childTransform);

    void UpdateMe() override;
    void OnTeardown() override;

private:
    void UpdateByAircraft(Aircraft*) { UpdateMe(); }
    void ShowNextStep(ColorAction& action, float step);
    void Paint(const Color& color, bool showsAlpha);
    void RemoveExpired(float step);

    std::vector<ColorAction> colorList;         // by priority; the default comes first and stays
    std::vector<Ref<engine::SpriteRenderer>> spriteRenderers;
    std::vector<Ref<SceneObject>> exceptions;
    Color currentColor;
    float colorLerpTimer = 0;
    int currentPriority = 0;
    Ref<Aircraft> parentAircraft;               // if there is one, its update calls ours
};

} // namespace Vask
