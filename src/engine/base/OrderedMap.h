#pragma once

#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

namespace detail {
template <class Key>
struct MapLookUp { using Type = Key; };
template <>
struct MapLookUp<std::string> { using Type = std::string_view; };
}  // namespace detail

/// A map that keeps its entries in the order in which they were added. Pointers to them stay valid until they are
/// erased. In a loop, erase the current entry with `Erase(Iterator)` only, and go on from what it returns.
template <class Key, class Value>
class OrderedMap {
public:
    using Entry = std::pair<const Key, Value>;
    using LookUp = typename detail::MapLookUp<Key>::Type;  // texts are found without a copy

private:
    struct Node {
        Entry entry;
        size_t hash;
        Node* previous;
        Node* next = nullptr;
        Node* sameBucket = nullptr;
    };

    template <class Item>
    class Walk {
    public:
        Walk(Node* node) : node(node) {}
        Item& operator*() const { return node->entry; }
        Item* operator->() const { return &node->entry; }
        Walk& operator++() { node = node->next; return *this; }
        bool operator==(const Walk&) const = default;

    private:
        friend OrderedMap;
        Node* node;
    };

public:
    using Iterator = Walk<Entry>;
    using ConstIterator = Walk<const Entry>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<Entry> entries) { for (const Entry& e : entries) (*this)[e.first] = e.second; }
    OrderedMap(const OrderedMap& other) { for (const Entry& e : other) Append(e.first, e.second); }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept { Swap(other); return *this; }
    ~OrderedMap() { Clear(); }

    Iterator begin() { return first; }
    Iterator end() { return nullptr; }
    ConstIterator begin() const { return first; }
    ConstIterator end() const { return nullptr; }

    size_t Size() const { return size; }
    bool Empty() const { return size == 0; }

    /// Null if the key is absent.
    Value* Find(const LookUp& key) { Node* n = FindNode(key); return n ? &n->entry.second : nullptr; }
    const Value* Find(const LookUp& key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    bool Contains(const LookUp& key) const { return Find(key); }

    /// Adds a fresh value at the end if the key is absent.
    Value& operator[](const LookUp& key) {
        if (Value* value = Find(key)) return *value;
        return Append(Key(key), Value());
    }

    /// False if the key is absent.
    bool Erase(const LookUp& key) {
        Node* node = FindNode(key);
        if (node) Erase(Iterator(node));
        return node;
    }

    /// Returns the next entry.
    Iterator Erase(Iterator at) {
        Node* node = at.node;
        Node** link = &Bucket(node->hash);
        while (*link != node) link = &(*link)->sameBucket;
        *link = node->sameBucket;
        (node->previous ? node->previous->next : first) = node->next;
        (node->next ? node->next->previous : last) = node->previous;
        --size;
        Iterator following = node->next;
        delete node;
        return following;
    }

    void Clear() {
        while (first) delete std::exchange(first, first->next);
        last = nullptr;
        size = 0;
        buckets.clear();
    }

    /// The same entries in the same order.
    bool operator==(const OrderedMap& other) const {
        if (size != other.size) return false;
        for (Node *a = first, *b = other.first; a; a = a->next, b = b->next)
            if (!(a->entry == b->entry)) return false;
        return true;
    }

private:
    Node*& Bucket(size_t hash) { return buckets[hash & (buckets.size() - 1)]; }

    static size_t HashOf(const LookUp& key) {
        // Mixed, because buckets go by the low bits, which differ too little in standard hashes of numbers and pointers.
        uint64_t mixed = std::hash<LookUp>()(key) * 0x9E3779B97F4A7C15u;
        return static_cast<size_t>(mixed ^ (mixed >> 32));
    }

    Node* FindNode(const LookUp& key) {
        if (size == 0) return nullptr;
        size_t hash = HashOf(key);
        Node* node = Bucket(hash);
        while (node && !(node->hash == hash && node->entry.first == key)) node = node->sameBucket;
        return node;
    }

    Value& Append(Key key, Value value) {
        if (size >= buckets.size()) Grow();
        size_t hash = HashOf(key);
        Node* node = new Node{Entry(std::move(key), std::move(value)), hash, last};
        (last ? last->next : first) = node;
        last = node;
        ++size;
        node->sameBucket = std::exchange(Bucket(hash), node);
        return node->entry.second;
    }

    void Grow() {
        buckets.assign(buckets.empty() ? 8 : buckets.size() * 2, nullptr);
        for (Node* n = first; n; n = n->next) n->sameBucket = std::exchange(Bucket(n->hash), n);
    }

    void Swap(OrderedMap& other) noexcept {
        std::swap(first, other.first);
        std::swap(last, other.last);
        std::swap(size, other.size);
        buckets.swap(other.buckets);
    }

    Node* first = nullptr;
    Node* last = nullptr;
    size_t size = 0;
    std::vector<Node*> buckets;
};

}  // namespace engine
