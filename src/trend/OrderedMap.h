// A small map of data objects that is walked in display order: the channels of a trend, the parameters of a
// channel. It holds a few dozen entries, so look-ups walk the list. Iterating gives the objects themselves.
#pragma once

#include <algorithm>
#include <memory>
#include <vector>

template <class Key, class T> class OrderedMap {
    struct Entry {
        Key key;
        std::shared_ptr<T> value;
    };

    template <class Value, class At> class Iterator {
    public:
        explicit Iterator(At at) : m_at(at) {}
        Value &operator*() const { return *m_at->value; }
        Value *operator->() const { return m_at->value.get(); }
        Iterator &operator++()
        {
            ++m_at;
            return *this;
        }
        bool operator==(const Iterator &other) const = default;

    private:
        At m_at;
    };

public:
    enum class Order {
        ByOrderIndex, // ascending T::orderIndex; equal ones keep the order of insertion
        Insertion
    };

    explicit OrderedMap(Order order = Order::ByOrderIndex) : m_order(order) {}

    auto begin() { return Iterator<T, typename std::vector<Entry>::iterator>(m_entries.begin()); }
    auto end() { return Iterator<T, typename std::vector<Entry>::iterator>(m_entries.end()); }
    auto begin() const
    {
        return Iterator<const T, typename std::vector<Entry>::const_iterator>(m_entries.begin());
    }
    auto end() const
    {
        return Iterator<const T, typename std::vector<Entry>::const_iterator>(m_entries.end());
    }

    bool isEmpty() const { return m_entries.empty(); }
    int length() const { return static_cast<int>(m_entries.size()); }

    std::vector<Key> keys() const
    {
        std::vector<Key> keys;
        for (const Entry &entry : m_entries)
            keys.push_back(entry.key);
        return keys;
    }

    // Null when the key is absent; asking never creates anything.
    T *find(const Key &key) { return share(key).get(); }
    const T *find(const Key &key) const { return share(key).get(); }

    // For whoever needs the object longer than this map lives.
    std::shared_ptr<T> share(const Key &key)
    {
        const auto at = position(key);
        return at == m_entries.end() ? nullptr : at->value;
    }
    std::shared_ptr<const T> share(const Key &key) const
    {
        const auto at = position(key);
        return at == m_entries.end() ? nullptr : at->value;
    }

    // `create` is called when the key is absent; what it makes is kept unless it is null.
    template <class Create> T *getOrCreate(const Key &key, Create create)
    {
        if (T *present = find(key))
            return present;
        std::shared_ptr<T> made = create();
        if (made)
            put(key, made);
        return made.get();
    }

    // An object already under this key is replaced, and the new one takes its place in the order.
    void put(const Key &key, std::shared_ptr<T> value)
    {
        const auto present = position(key);
        if (present != m_entries.end()) {
            if (m_order == Order::Insertion || present->value->orderIndex == value->orderIndex) {
                m_entries[present - m_entries.begin()].value = std::move(value);
                return;
            }
            m_entries.erase(present);
        }
        auto at = m_entries.end();
        if (m_order == Order::ByOrderIndex) {
            at = std::upper_bound(
                m_entries.begin(), m_entries.end(), value->orderIndex,
                [](int index, const Entry &entry) { return index < entry.value->orderIndex; });
        }
        m_entries.insert(at, Entry{key, std::move(value)});
    }

    void remove(const Key &key)
    {
        const auto at = position(key);
        if (at != m_entries.end())
            m_entries.erase(at);
    }

    void clear() { m_entries.clear(); }

private:
    auto position(const Key &key) const
    {
        return std::find_if(m_entries.begin(), m_entries.end(),
                            [&key](const Entry &entry) { return entry.key == key; });
    }

    std::vector<Entry> m_entries;
    Order m_order;
};
