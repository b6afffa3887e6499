#pragma once

#include <cstddef>

namespace engine {

/// Hands out memory in blocks. What was handed out may outlive this object: a block goes when its last piece does.
class ObjectMemory {
public:
    ObjectMemory() = default;
    ObjectMemory(const ObjectMemory&) = delete;
    ObjectMemory& operator=(const ObjectMemory&) = delete;
    ~ObjectMemory();

    void* Take(std::size_t size);
    static void Return(void* piece);
    /// Between two levels: what the last one needed and the next may not goes back to the system.
    static void GiveBackSpare();

private:
    struct Block;
    static void Release(Block* block);

    Block* current = nullptr;
};

} // namespace engine
