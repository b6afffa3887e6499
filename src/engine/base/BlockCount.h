#pragma once

#include <vector>

namespace engine {

class Block;

/// Blocks something, such as a unit's weapons, as long as there is at least one request for it. A request is either
/// a call of `Add`, which `Release` takes back, or a `Block`, an object that ends its request when it is destroyed.
class BlockCount {
public:
    BlockCount() = default;
    BlockCount(const BlockCount&) = delete;
    BlockCount& operator=(const BlockCount&) = delete;
    ~BlockCount() { Reset(); }

    void Add() { ++requests; }
    /// Takes back one `Add`, if there is any. Never ends a `Block`.
    void Release() { if (requests > 0) --requests; }
    bool Blocked() const { return requests > 0 || blocks; }
    int Count() const;
    /// Ends every `Block`, but no `Add`.
    void EndBlocks();
    /// Ends all requests.
    void Reset();

private:
    friend Block;
    int requests = 0;
    Block* blocks = nullptr;
};

/// A request that ends when this object is destroyed, at the latest. It may be released twice, and may outlive its `BlockCount`.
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

/// Several requests, which end together when the list is cleared or destroyed.
struct Blocks : std::vector<Block> {
    Blocks() = default;
    Blocks(Blocks&&) = default;
    Blocks& operator=(Blocks&&) = default;
};

}  // namespace engine
