#pragma once

#include <cstdint>
#include <utility>

// A count of owners inside the object, for one thread. A new object is owned by nobody until the
// first RefPtr takes it.
class RefCount
{
public:
    RefCount() = default;
    RefCount(const RefCount&) = delete;
    RefCount& operator=(const RefCount&) = delete;
    virtual ~RefCount() = default;
    // After the last owner has gone.
    virtual void OnDestroy() { delete this; }

    void UpRefs() { ++m_refs; }
    void DownRefs()
    {
        if (--m_refs == 0)
            OnDestroy();
    }

private:
    int32_t m_refs = 0;
};

// Owns one reference while it points to an object. Ordered by address in sets and maps.
template <class T> class RefPtr
{
public:
    RefPtr(T* object = nullptr) : m_object(object)
    {
        if (m_object)
            m_object->UpRefs();
    }
    RefPtr(const RefPtr& other) : RefPtr(other.m_object) {}
    RefPtr(RefPtr&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    ~RefPtr()
    {
        if (m_object)
            m_object->DownRefs();
    }
    // The old object is let go last: it may be what keeps the new one alive.
    RefPtr& operator=(RefPtr other) noexcept
    {
        std::swap(m_object, other.m_object);
        return *this;
    }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    operator T*() const { return m_object; }

private:
    T* m_object;
};
