#pragma once

#include <vector>

namespace engine {

class Block;

/// Counts who wants something held back; it goes on when the last one has let go.
class BlockCount {
public:
    BlockCount() = default;
    BlockCount(const BlockCount&) = delete;
    BlockCount& operator=(const BlockCount&) = delete;
    ~BlockCount() { Reset(); }

    void Add() { ++requests; }
    /// Harmless without an `Add`. What somebody holds with a `Block` is not touched.
    void Release() { if (requests > 0) --requests; }
    bool Blocked() const { return requests > 0 || blocks; }
    int Count() const;
    /// Every `Block` lets go.
    void EndBlocks();
    /// Forgets everybody.
    void Reset();

private:
    friend Block;
    int requests = 0;
    Block* blocks = nullptr;
};

/// One request that ends with its holder. It can neither be released twice nor by anybody else, nor outlive the count.
class Block {
public:
    Block() = default;
    explicit Block(BlockCount& count) { Attach(&count); }
    Block(Block&& other) noexcept { TakeOver(other); }
    Block& operator=(Block&& other) noexcept;
    ~Block() { Release(); }

    void Release() { if (owner) Detach(); }
    bool Holds() const { return owner; }

private:
    friend BlockCount;
    void Attach(BlockCount* to);
    void Detach();
    void TakeOver(Block& other);

    BlockCount* owner = nullptr;
    Block* previous = nullptr;
    Block* next = nullptr;
};

/// Those that end together.
struct Blocks : std::vector<Block> {
    Blocks() = default;
    Blocks(Blocks&&) = default;
    Blocks& operator=(Blocks&&) = default;
};

}  // namespace engine
