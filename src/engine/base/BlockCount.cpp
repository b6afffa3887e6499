/*
 * Counts plain requests as a number and links Block objects into a list through their own
 * pointers, so attaching and detaching need neither memory nor a search.
 */
#include "engine/base/BlockCount.h"

namespace engine {

int BlockCount::Count() const {
    int count = requests;
    for (const Block* block = blocks; block; block = block->next) ++count;
    return count;
}

void BlockCount::EndBlocks() {
    while (blocks) blocks->Detach();
}

void BlockCount::Reset() {
    EndBlocks();
    requests = 0;
}

Block& Block::operator=(Block&& other) noexcept {
    if (this != &other) {
        Release();
        TakeOver(other);
    }
    return *this;
}

void Block::Attach(BlockCount* to) {
    owner = to;
    next = to->blocks;
    if (next) next->previous = this;
    to->blocks = this;
}

// Needs an owner. The first block has no previous one, so the owner's head moves on instead.
void Block::Detach() {
    (previous ? previous->next : owner->blocks) = next;
    if (next) next->previous = previous;
    owner = nullptr;
    previous = next = nullptr;
}

void Block::TakeOver(Block& other) {
    // Kept here, because Detach clears the owner.
    BlockCount* count = other.owner;
    if (!count) return;
    other.Detach();
    Attach(count);
}

}  // namespace engine
