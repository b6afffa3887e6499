#pragma once

#include "core/types/ComponentTypes.h"
#include "engine/base/Random.h"
#include "engine/object/SceneObject.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace engine { class Text; }

namespace Vask {

/// Small things that the whole game does with scene objects and lists.
namespace VaskUtil {

/// A place out of sight, for objects that are not in use.
inline constexpr Vec3 FarAway{666, 666, 666};
inline constexpr Color Color_White{1, 1, 1, 1};
inline constexpr Color Invisible_Color{1, 1, 1, 0};
/// The resource that lists the pictures that look different in each campaign.
inline constexpr char SpriteSwapperDictionaryPath[] = "SpriteSwapperDictionary";

// ---- parents and children

/// Makes `child` a child of `parent`, and puts it at the parent's origin, unrotated and with scale 1.
void SetParentReset(SceneObject* child, SceneObject* parent);
/// Does the same, but leaves a child that has this parent already as it is.
void SetParent(SceneObject* child, SceneObject* parent);
/// Destroys the children at the end of the frame, except those with this name.
void DestroyChildren(const SceneObject& root, std::string_view exceptionName = {});
void DestroyChildrenImmediate(const SceneObject& root);
/// Searches the parent and its children, at any depth.
std::vector<SceneObject*> GetChildrenByName(const SceneObject& parent, std::string_view name);

/// Sets the layer of the object and of its children, at any depth. An unknown layer changes nothing.
void SetLayerRecursively(SceneObject* object, std::string_view layerName);
void SetSortingLayerNameRecursively(const SceneObject& parent, std::string_view sortingLayerName);

// ---- moving and turning. These return true when the object is within half a unit of the target, or has turned to it as far
// as `maxAngle` allows.

/// Turns about z, at most `rotationSpeed` degrees a second, until its "up" points at the target. A `maxAngle` between 0 and
/// 360 limits how far the object turns away from `initialAngle`.
bool RotateTowards(SceneObject* toRotate, Vec3 target, float rotationSpeed, float deltaTime, float maxAngle, float initialAngle);
/// Moves straight towards the target, `currentSpeed` units a second.
bool Move(SceneObject* movingObject, Vec3 target, float currentSpeed, float deltaTime);
/// Moves towards the target: speeds up to `maxSpeed`, and slows down over the last `accelerationDistance` units.
bool MoveSmoothOverDistance(SceneObject* movingObject, Vec3 target, float& currentSpeed, float maxSpeed, float deltaTime,
                            float accelerationDistance);

// ---- the main camera's view, in pixels from the lower left corner. Without a camera, these return zero.
Vec3 WorldToScreenPoint(Vec3 position);
Vec3 ScreenToWorldPoint(Vec3 pixel);

/// Returns a text's font size in units of its canvas, even where the text chooses the size itself (`bestFit`); 30 for null.
int GetBestFitFontSize(const engine::Text* text);

// ---- lists

/// Shuffles with the random numbers that decide the course of the game, not those for looks and sounds.
template<class List>
void Shuffle(List& list) { engine::Random::Play().Shuffle(list); }
/// Returns a default value if the list is empty.
template<class T>
T ChooseRandomly(const std::vector<T>& list) {
    return list.empty() ? T() : list[std::size_t(engine::Random::Play().Int(0, int(list.size())))];
}
/// Returns false if the list has the item already.
template<class T>
bool AddUnique(std::vector<T>& list, const T& item) {
    if (std::find(list.begin(), list.end(), item) != list.end()) return false;
    list.push_back(item);
    return true;
}

} // namespace VaskUtil

} // namespace Vask
