#pragma once

#include "engine/content/FieldData.h"
#include "engine/object/Fields.h"

namespace packer {

/// A new object, with its defaults, of a class that is only known at run time.
class Specimen {
public:
    explicit Specimen(const engine::ClassInfo& type) : type(type) {
        if (!type.construct) return;
        memory = ::operator new(type.size, std::align_val_t(type.alignment));
        type.construct(memory);
    }
    ~Specimen() {
        if (!memory) return;
        type.destruct(memory);
        ::operator delete(memory, std::align_val_t(type.alignment));
    }
    Specimen(const Specimen&) = delete;
    Specimen& operator=(const Specimen&) = delete;

    /// False for an abstract class.
    explicit operator bool() const { return memory; }
    void* Get() const { return memory; }
    void* At(const engine::Field& field) const { return static_cast<char*>(memory) + field.offset; }
    engine::Data Write(const engine::Field& field) const { return engine::WriteValue(*field.type, At(field)); }

private:
    const engine::ClassInfo& type;
    void* memory = nullptr;
};

/// Reads plain values, and follows no references.
class ValueReader : public engine::FieldReader {
protected:
    void ReadAsset(const engine::Data&, const engine::FieldType&, void*) override {}
    void ReadReference(const engine::Data&, const engine::FieldType&, void*) override {}
    void ReadTemplate(const engine::Data&, const engine::FieldType&, void*) override {}
};

} // namespace packer
