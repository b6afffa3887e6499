#include "engine/object/ObjectMemory.h"

#include <cstdint>
#include <cstdlib>
#include <new>

namespace engine {

namespace {

constexpr std::size_t blockSize = 64 * 1024;    // and alignment: a piece finds its block by its address
constexpr std::size_t pieceAlignment = 16;

} // namespace

struct alignas(pieceAlignment) ObjectMemory::Block {
    std::size_t used;
    std::size_t size;
    int pieces;         // and one more while new ones are taken from it
};

ObjectMemory::~ObjectMemory() { Release(current); }

void ObjectMemory::Release(Block* block) {
    if (block && --block->pieces == 0) std::free(block);
}

void* ObjectMemory::Take(std::size_t size) {
    size = (size + pieceAlignment - 1) / pieceAlignment * pieceAlignment;
    if (!current || current->used + size > current->size) {
        Release(current);
        std::size_t whole = (sizeof(Block) + size + blockSize - 1) / blockSize * blockSize;
        void* memory = std::aligned_alloc(blockSize, whole);
        if (!memory) throw std::bad_alloc();
        current = new (memory) Block{sizeof(Block), whole, 1};
    }
    void* piece = reinterpret_cast<char*>(current) + current->used;
    current->used += size;
    ++current->pieces;
    // Behind a piece larger than a block the addresses no longer lead to its start.
    if (current->size > blockSize) {
        Release(current);
        current = nullptr;
    }
    return piece;
}

void ObjectMemory::Return(void* piece) {
    Release(reinterpret_cast<Block*>(reinterpret_cast<std::uintptr_t>(piece) / blockSize * blockSize));
}

} // namespace engine
