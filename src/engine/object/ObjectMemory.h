#pragma once

#include <cstddef>

namespace engine {

/// The memory of a scene: its objects and components are pieces of large blocks. The pieces may outlive the ObjectMemory,
/// because a block lasts until its last piece is returned.
class ObjectMemory {
public:
    ObjectMemory() = default;
    ObjectMemory(const ObjectMemory&) = delete;
    ObjectMemory& operator=(const ObjectMemory&) = delete;
    ~ObjectMemory();

    void* Take(std::size_t size);
    static void Return(void* piece);
    /// Returns unused blocks to the system. Otherwise they are kept for new objects. Called by the loading screen.
    static void GiveBackSpare();

private:
    struct Block;
    static void Release(Block* block);

    Block* current = nullptr;
};

} // namespace engine
