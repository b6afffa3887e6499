/*
 * Copies a scene object with its children and components. For each component class a plan is
 * worked out once from its fields and kept with the class: which bytes to copy as they are, which
 * fields need their type's own copy function, and which may hold references. The work takes two
 * passes, since a field may refer to something later in the tree. In the first, each original
 * notes its copy; in the second, references are turned from originals to copies and the notes are
 * wiped.
 */
#include "engine/base/Log.h"
#include "engine/object/Fields.h"
#include "engine/object/Scene.h"

#include <cstring>
#include <unordered_map>

namespace engine {

/// What to do with each field of a class when an object of it is copied.
struct CopyPlan {
    struct Run {
        std::ptrdiff_t offset;
        std::size_t size;
    };
    struct Piece {
        std::ptrdiff_t offset;
        const FieldType* type;
    };
    std::vector<Run> plain;             // copied as bytes, adjacent fields together
    std::vector<Piece> others;
    // A field listed here is also in plain or others: its value is copied first and aimed
    // afterwards.
    std::vector<Piece> references;      // fields that hold references, which may have to point to copies
};

namespace {

// Looks through elements and record fields for a reference. The list of types seen ends the
// recursion when a type contains itself, such as a record with a list of its own kind; a second
// visit adds nothing, so it answers false.
bool HoldsReferences(const FieldType& type, std::vector<const FieldType*>& seen) {
    if (type.kind == FieldKind::Reference) return true;
    for (const FieldType* one : seen)
        if (one == &type) return false;
    seen.push_back(&type);
    // A copy shares the value of a shared_ptr with the original, so references inside of it stay as they are.
    if (type.kind == FieldKind::Shared) return false;
    if (type.element && HoldsReferences(*type.element(), seen)) return true;
    bool holds = false;
    if (type.kind == FieldKind::Record)
        type.record().EachField([&](const Field& field, std::ptrdiff_t) { holds = holds || HoldsReferences(*field.type, seen); });
    return holds;
}

const CopyPlan& PlanOf(const ClassInfo& type) {
    if (type.copyPlan) return *type.copyPlan;
    auto plan = std::make_shared<CopyPlan>();
    type.EachField([&](const Field& field, std::ptrdiff_t offset) {
        // Starts empty for each field. With a shared list, a second field of the same type would
        // count as seen and be missing from the references.
        std::vector<const FieldType*> seen;
        if (HoldsReferences(*field.type, seen)) plan->references.push_back({offset, field.type});
        if (!field.type->isPlain) return plan->others.push_back({offset, field.type});
        // A field that begins where the last run ends makes it longer: offset 8 with 4 bytes, then
        // offset 12 with 4, become one run of 8 bytes. A gap, as padding leaves, starts a new run.
        if (!plan->plain.empty() && plan->plain.back().offset + std::ptrdiff_t(plan->plain.back().size) == offset)
            plan->plain.back().size += field.type->size;
        else
            plan->plain.push_back({offset, field.type->size});
    });
    type.copyPlan = plan;
    return *type.copyPlan;
}

} // namespace

/// Copies a tree: first all objects and components with their fields, then aims references within the tree at the copies.
class Cloner {
public:
    explicit Cloner(bool (*wanted)(const ClassInfo&)) : wanted(wanted) {}

    SceneObject* Make(const SceneObject& source, Scene& scene, const Placing& placing) {
        SceneObject* copy = Copy(source, scene, placing.keep == KeepLocal ? placing.parent : nullptr);
        AimReferences();
        copy->name = Name(source.name.Text() + "(Clone)");
        // With KeepWorld, Copy made the object without a parent, so it gets one here. A position
        // or angles asked for are set after this, under the final parent.
        if (placing.keep == KeepWorld && placing.parent) copy->SetParent(placing.parent, KeepWorld);
        if (placing.position) copy->SetPosition(*placing.position);
        if (placing.angles) copy->SetAngles(*placing.angles);
        // Until here isActive is false in the whole copy, so fields, references and place are
        // complete before it can become active.
        copy->UpdateActive();
        return copy;
    }

private:
    SceneObject* Copy(const SceneObject& source, Scene& scene, SceneObject* parent) {
        SceneObject* copy = scene.MakeObject(source.name, parent);
        Remember(source, *copy);
        copy->tag = source.tag;
        copy->layer = source.layer;
        copy->isActive = false;
        copy->isActiveSelf = source.isActiveSelf;
        copy->localPosition = source.LocalPosition();
        copy->localAngles = source.localAngles;
        copy->localRotation = source.localRotation;
        copy->isTurned = source.isTurned;
        copy->localScale = source.localScale;
        for (const Component* component = source.components; component; component = component->next)
            if (!wanted || wanted(*component->type)) CopyComponent(*component, *copy, scene);
        for (const SceneObject& child : source.children) Copy(child, scene, copy);
        return copy;
    }

    // Needs the whole tree to be copied. The fields of the copies still point to originals here,
    // and Aim follows them to each original's copy.
    void AimReferences() {
        for (Living* original : copied) {
            auto* component = dynamic_cast<Component*>(original->copy);
            if (!component) continue;
            char* start = reinterpret_cast<char*>(original->copy) - component->type->livingOffset;
            for (const CopyPlan::Piece& piece : PlanOf(*component->type).references) Aim(*piece.type, start + piece.offset);
        }
        // A note left behind would make a later Instantiate turn references to this original
        // towards an old copy.
        for (Living* original : copied) original->copy = nullptr;
    }

    // Writes into the source although it is const; AimReferences sets the pointer back to null.
    void Remember(const Living& source, Living& copy) {
        auto& original = const_cast<Living&>(source);
        original.copy = &copy;
        copied.push_back(&original);
    }

    void CopyComponent(const Component& source, SceneObject& object, Scene& scene) {
        const ClassInfo& type = *source.type;
        Component* copy = scene.MakeComponent(object, type);
        Remember(source, *copy);
        copy->isEnabled = source.isEnabled;
        // Living need not come first in a component's class, so the cast finds that part and
        // livingOffset leads back to the start.
        const char* from = reinterpret_cast<const char*>(static_cast<const Living*>(&source)) - type.livingOffset;
        char* to = reinterpret_cast<char*>(static_cast<Living*>(copy)) - type.livingOffset;
        const CopyPlan& plan = PlanOf(type);
        for (const CopyPlan::Run& run : plan.plain) std::memcpy(to + run.offset, from + run.offset, run.size);
        for (const CopyPlan::Piece& piece : plan.others) piece.type->copy(to + piece.offset, from + piece.offset);
    }

    void Aim(const FieldType& type, void* value) {
        switch (type.kind) {
        case FieldKind::Reference:
            // Owner is null for a dead target, and copy is null for one outside the tree or left
            // out by wanted; such references keep their value.
            if (Living* target = static_cast<AnyRef*>(value)->Owner(); target && target->copy) type.aim(value, target->copy);
            break;
        case FieldKind::Record:
            type.record().EachField([&](const Field& field, std::ptrdiff_t offset) {
                Aim(*field.type, static_cast<char*>(value) + offset);
            });
            break;
        case FieldKind::List:
        case FieldKind::Array:
            if (type.at)
                for (std::size_t i = 0, count = type.count(value); i < count; ++i) Aim(*type.element(), type.at(value, i));
            break;
        // Only the values of a map are aimed; its keys stay as copied.
        case FieldKind::Map: type.walk(value, [&](const void*, void* inner) { Aim(*type.element(), inner); }); break;
        case FieldKind::Optional:
            if (void* inner = type.value(value)) Aim(*type.element(), inner);
            break;
        default: break;
        }
    }

    bool (*wanted)(const ClassInfo&);     // which components to copy; null for all
    std::vector<Living*> copied;          // the originals
};

SceneObject* Instantiate(const SceneObject* source, const Placing& placing, bool (*wanted)(const ClassInfo&)) {
    if (!source) {
        LogError("Instantiate was called without an object to copy");
        return nullptr;
    }
    Scene& scene = placing.parent && placing.parent->Scene() ? *placing.parent->Scene() : Scene::Active();
    Cloner cloner(wanted);
    return cloner.Make(*source, scene, placing);
}

SceneObject* Instantiate(const SceneObject* source, const Placing& placing) { return Instantiate(source, placing, nullptr); }

SceneObject* Instantiate(const SceneObject* source, SceneObject* parent, Vec3 position, Vec3 angles) {
    return Instantiate(source, Placing{.parent = parent, .position = &position, .angles = &angles});
}

// Copies all objects of the tree, but only those components whose class, or a base of it, has one
// of the names below.
SceneObject* InstantiateLook(const SceneObject* source, SceneObject* parent) {
    return Instantiate(source, Placing{.parent = parent}, [](const ClassInfo& type) {
        for (const ClassInfo* at = &type; at; at = at->base)
            if (at->name == "Renderer" || at->name == "Animator" || at->name == "ParticleSystem") return true;
        return false;
    });
}

} // namespace engine
