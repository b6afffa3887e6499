#pragma once

namespace engine {

class Block;

/// Counts who wants something held back; it goes on when the last one has let go.
class BlockCount {
public:
    BlockCount() = default;
    BlockCount(const BlockCount&) = delete;
    BlockCount& operator=(const BlockCount&) = delete;
    ~BlockCount() { Reset(); }

    void Add() { ++count; }
    /// Harmless without an `Add`.
    void Release() { if (count > 0) --count; }
    bool Blocked() const { return count > 0; }
    int Count() const { return count; }
    /// Forgets everybody, the holders of a `Block` too.
    void Reset();

private:
    friend Block;
    int count = 0;
    Block* blocks = nullptr;
};

/// One request that ends with its holder, and can neither be released twice nor outlive the count.
class Block {
public:
    Block() = default;
    explicit Block(BlockCount& count) { Attach(&count); count.Add(); }
    Block(Block&& other) noexcept { TakeOver(other); }
    Block& operator=(Block&& other) noexcept;
    ~Block() { Release(); }

    void Release();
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

}  // namespace engine
