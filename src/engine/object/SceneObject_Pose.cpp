/*
 * Keeps an object's world matrix, rotation and scale, and computes them only when they are read.
 * Setters change local values and mark the object and those below it; the world getters go through
 * Resolve, which brings the parents up to date first and then the object itself. The local
 * rotation is held twice, as angles and as a quaternion, and `isTurned` tells that the angles are
 * the newer ones. World setters convert their value through the parent and then use the local
 * setters.
 */
#include "engine/object/SceneObject.h"

#include <cmath>

namespace engine {

namespace {

// Brings an angle into the range from 0 up to, but not including, 360: -90 becomes 270, and 725
// becomes 5.
float WithinTurn(float degrees) {
    if (degrees >= 0 && degrees < 360) return degrees;
    float angle = std::fmod(degrees, 360.0f);
    if (angle < 0) angle += 360;
    return angle < 360 ? angle : 0;     // for an angle just below 0, the addition is rounded to 360
}

Quat RotationOf(Vec3 angles) {
    if (angles.x != 0 || angles.y != 0) return FromEuler(angles);
    if (angles.z == 0) return Quat(1, 0, 0, 0);
    // A turn about z alone has a short form: 90 degrees give a half angle of 45, and so about
    // (0.71, 0, 0, 0.71).
    float half = angles.z * RadiansPerDegree * 0.5f;
    return Quat(std::cos(half), 0, 0, std::sin(half));
}

const Quat unturned(1, 0, 0, 0);

// The conjugate undoes a rotation only if the quaternion has length 1.
Quat Back(const Quat& rotation) { return Quat(rotation.w, -rotation.x, -rotation.y, -rotation.z); }

// Works out an object's matrix from its parent's matrix and its own local position, rotation and scale.
void Compose(const Mat4& parent, Vec3 position, const Quat& q, Vec3 scale, Mat4& result) {
    float xx = q.x * q.x, yy = q.y * q.y, zz = q.z * q.z, xy = q.x * q.y, xz = q.x * q.z, yz = q.y * q.z;
    float wx = q.w * q.x, wy = q.w * q.y, wz = q.w * q.z;
    Vec3 axes[3] = {Vec3(1 - 2 * (yy + zz), 2 * (xy + wz), 2 * (xz - wy)) * scale.x,
                    Vec3(2 * (xy - wz), 1 - 2 * (xx + zz), 2 * (yz + wx)) * scale.y,
                    Vec3(2 * (xz + wy), 2 * (yz - wx), 1 - 2 * (xx + yy)) * scale.z};
    // `result` must not be the parent's own matrix, because its first columns are written while
    // the parent's are still being read.
    for (int i = 0; i < 3; ++i) result[i] = parent[0] * axes[i].x + parent[1] * axes[i].y + parent[2] * axes[i].z;
    result[3] = parent[0] * position.x + parent[1] * position.y + parent[2] * position.z + parent[3];
}

} // namespace

void SceneObject::MarkMoved() {
    if (isMoved) return;                // then all objects below this one are marked, too
    isMoved = true;
    for (SceneObject& child : children) child.MarkMoved();
}

// Clears the marks from the top down, so that no object is left unmarked below a marked one.
// MarkMoved relies on this when it stops early.
void SceneObject::Resolve() const {
    if (!isMoved) return;
    static const Mat4 world(1);
    if (parent) parent->Resolve();
    // LocalRotation() has to run before the next line, which reads `localRotation` directly and
    // would otherwise find an old value after SetLocalAngles.
    Compose(parent ? parent->matrix : world, LocalPosition(), LocalRotation(), localScale, matrix);
    rotation = parent ? parent->rotation * localRotation : localRotation;
    scale = parent ? parent->scale * localScale : localScale;
    // Counts recomputations, not changes: three setters between two reads raise it by one.
    ++poseVersion;
    isMoved = false;
}

std::uint32_t SceneObject::PoseVersion() const {
    Resolve();
    return poseVersion;
}

const Mat4& SceneObject::Matrix() const {
    Resolve();
    return matrix;
}

void SceneObject::SetPlacement(Placement* newPlacement) {
    // Takes over the old placement's last position, so that the object stays there if
    // `newPlacement` is null.
    if (placement) localPosition = placement->LocalPosition();
    placement = newPlacement;
    MarkMoved();
}

// ---- relative to the parent

Vec3 SceneObject::LocalPosition() const { return placement ? placement->LocalPosition() : localPosition; }

void SceneObject::SetLocalPosition(Vec3 position) {
    if (placement) placement->SetLocalPosition(position);
    else localPosition = position;
    MarkMoved();
}

Vec3 SceneObject::LocalAngles() const {
    return Vec3(WithinTurn(localAngles.x), WithinTurn(localAngles.y), WithinTurn(localAngles.z));
}

void SceneObject::SetLocalAngles(Vec3 degrees) {
    // Stored as given, even 725; LocalAngles() brings them into one turn. The quaternion is
    // computed when it is next read.
    localAngles = degrees;
    isTurned = true;
    MarkMoved();
}

Quat SceneObject::LocalRotation() const {
    if (isTurned) localRotation = RotationOf(localAngles);
    isTurned = false;
    return localRotation;
}

void SceneObject::SetLocalRotation(Quat newRotation) {
    localAngles = ToEuler(newRotation);
    localRotation = newRotation;
    // Otherwise the next read would replace the given quaternion by one computed from the angles.
    isTurned = false;
    MarkMoved();
}

void SceneObject::SetLocalScale(Vec3 newScale) {
    localScale = newScale;
    MarkMoved();
}

void SceneObject::ResetLocalPose() {
    SetLocalPosition(Vec3(0));
    SetLocalAngles(Vec3(0));
    SetLocalScale(Vec3(1));
}

// ---- in the world

Vec3 SceneObject::Position() const {
    Resolve();
    return Vec3(matrix[3]);
}

void SceneObject::SetPosition(Vec3 position) { SetLocalPosition(parent ? parent->ToLocal(position) : position); }

Quat SceneObject::Rotation() const {
    Resolve();
    return rotation;
}

void SceneObject::SetRotation(Quat newRotation) {
    // A world rotation is the parent's times the local one, so the parent's has to be undone from
    // the left.
    SetLocalRotation(parent ? Back(parent->Rotation()) * newRotation : newRotation);
}

Vec3 SceneObject::Angles() const {
    // Below an unturned parent, local and world angles agree. Going through a quaternion could
    // return different angles for the same rotation.
    return !parent || parent->Rotation() == unturned ? LocalAngles() : ToEuler(Rotation());
}

void SceneObject::SetAngles(Vec3 degrees) {
    if (!parent || parent->Rotation() == unturned) SetLocalAngles(degrees);
    else SetRotation(RotationOf(degrees));
}

Vec3 SceneObject::Scale() const {
    Resolve();
    return scale;
}

Vec3 SceneObject::ToWorld(Vec3 localPoint) const { return Vec3(Matrix() * Vec4(localPoint, 1)); }

// Computes in doubles. Floats would be too coarse, because shots in flight are children of their pool, which stands far from the
// origin.
Vec3 SceneObject::ToLocal(Vec3 worldPoint) const {
    // Matrix() also refreshes `rotation` and `scale`, which the fallback at the end reads
    // directly.
    const Mat4& m = Matrix();
    double a[3] = {m[0].x, m[0].y, m[0].z}, b[3] = {m[1].x, m[1].y, m[1].z}, c[3] = {m[2].x, m[2].y, m[2].z};
    double p[3] = {double(worldPoint.x) - m[3].x, double(worldPoint.y) - m[3].y, double(worldPoint.z) - m[3].z};
    auto determinant = [](const double* x, const double* y, const double* z) {
        return x[0] * (y[1] * z[2] - y[2] * z[1]) - y[0] * (x[1] * z[2] - x[2] * z[1]) + z[0] * (x[1] * y[2] - x[2] * y[1]);
    };
    // Solves a * x + b * y + c * z = p by Cramer's rule. For an unturned object of scale 2 at x =
    // 10, the world point x = 14 gives p = (4, 0, 0), determinants 16 and 8, and the local x = 2.
    double whole = determinant(a, b, c);
    if (whole != 0)
        return Vec3(float(determinant(p, b, c) / whole), float(determinant(a, p, c) / whole), float(determinant(a, b, p) / whole));
    // If the scale is 0 along an axis, the matrix has no inverse. Then that coordinate becomes 0, and the others are computed
    // without the matrix.
    Vec3 turned = Back(rotation) * Vec3(float(p[0]), float(p[1]), float(p[2]));
    return Vec3(scale.x ? turned.x / scale.x : 0, scale.y ? turned.y / scale.y : 0, scale.z ? turned.z / scale.z : 0);
}

} // namespace engine
