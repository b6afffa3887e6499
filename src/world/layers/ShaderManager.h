#pragma once

#include "core/update/UpdateBase.h"

#include <string>
#include <vector>

namespace engine {
class SpriteRenderer;
}

namespace Vask {

class Aircraft;

/// Tints all sprites of an object. Whoever wants a tint adds a colour action and takes it back by its id; the one of the
/// highest priority shows, and colours fade into each other.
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
        bool useAlpha = true;           // the colour's alpha counts, for the shader too
        bool overwriteAlpha = false;    // it counts, but not for the shader
        float saturation = 0;
        float removeTime = -1;          // seconds left; below 0 while nobody removes it
        std::size_t colorPointer = 0;

        const Color& GetCurrentColor() const { return colors[colorPointer]; }
        const Color& GetNextColor();
    };

    /// Again for an aircraft that comes out of its pool. Exceptions are names of objects that keep their colours.
    void Initialize(bool defaultVisible, const std::vector<std::string>& startExceptions = {});

    /// Its id, or Refused when there are no colours. With a `removeTime` above 0 it goes after so many seconds. Unless it is
    /// to be added always, it is refused while another one is there.
    int AddColorAction(int priority, float lerpTime, bool useAlpha, float saturation, float removeTime, bool alwaysAdd,
                       bool overwriteColorAlpha, std::vector<Color> colors);
    /// False when there is no such action. What was refused counts as removed.
    bool RemoveColorAction(int id);
    bool RemoveColorAction(int id, float removeTime);
    /// Of the one that shows.
    int GetCurrentlyHeighestPriority() const { return currentPriority; }
    /// Back to the default, at once.
    void ResetShaderManager();

    /// By name. What has the tag "KeepMaterial" is an exception anyway.
    void AddException(const std::vector<std::string>& names);
    void AddException(const std::vector<SceneObject*>& objects);
    /// Somebody else colours these.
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
    Ref<Aircraft> parentAircraft;               // its update is ours
};

} // namespace Vask
