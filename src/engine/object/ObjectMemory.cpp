#include "engine/object/ObjectMemory.h"

#include <cstdint>
#include <cstdlib>
#include <malloc.h>
#include <new>
#include <vector>

namespace engine {

namespace {

constexpr std::size_t blockSize = 64 * 1024;    // also the alignment, so that the address of a piece leads to its block
constexpr std::size_t pieceAlignment = 16;

// Free blocks are kept for new objects until GiveBackSpare, but no more than this.
constexpr std::size_t mostSpareBlocks = 1024;
// Never destroyed, because some scenes end only with the program.
std::vector<void*>& spareBlocks = *new std::vector<void*>;

void* TakeBlock(std::size_t size) {
    if (size == blockSize && !spareBlocks.empty()) {
        void* block = spareBlocks.back();
        spareBlocks.pop_back();
        return block;
    }
    void* block = std::aligned_alloc(blockSize, size);
    if (!block) throw std::bad_alloc();
    return block;
}

void GiveBackBlock(void* block, std::size_t size) {
    if (size == blockSize && spareBlocks.size() < mostSpareBlocks) spareBlocks.push_back(block);
    else std::free(block);
}

} // namespace

struct alignas(pieceAlignment) ObjectMemory::Block {
    std::size_t used;
    std::size_t size;
    int pieces;         // in use, plus 1 while new ones are cut from this block
};

ObjectMemory::~ObjectMemory() { Release(current); }

void ObjectMemory::Release(Block* block) {
    if (block && --block->pieces == 0) GiveBackBlock(block, block->size);
}

void* ObjectMemory::Take(std::size_t size) {
    size = (size + pieceAlignment - 1) / pieceAlignment * pieceAlignment;
    if (!current || current->used + size > current->size) {
        Release(current);
        std::size_t whole = (sizeof(Block) + size + blockSize - 1) / blockSize * blockSize;
        current = new (TakeBlock(whole)) Block{sizeof(Block), whole, 1};
    }
    void* piece = reinterpret_cast<char*>(current) + current->used;
    current->used += size;
    ++current->pieces;
    // A larger block holds one piece only: the address of another would not lead to the block's start.
    if (current->size > blockSize) {
        Release(current);
        current = nullptr;
    }
    return piece;
}

void ObjectMemory::GiveBackSpare() {
    for (void* block : spareBlocks) std::free(block);
    spareBlocks.clear();
    malloc_trim(0);
}

void ObjectMemory::Return(void* piece) {
    Release(reinterpret_cast<Block*>(reinterpret_cast<std::uintptr_t>(piece) / blockSize * blockSize));
}

} // namespace engine
