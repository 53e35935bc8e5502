#pragma once

#include <cstdint>
#include <utility>

namespace engine {

// Base of everything that is shared by counting references. A new object has one reference;
// the last release destroys it at once. Single-threaded.
class Object
{
public:
    Object() = default;
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    // Also called directly, by an owner that deletes an object which nobody else holds. An
    // object that waits in the release pool leaves it by itself.
    virtual ~Object();

    void retain() { ++m_references; }
    void release();
    uint32_t references() const { return m_references; }

    // Hands one reference to the pool, which drops it at the end of the frame.
    void autorelease();

private:
    friend class ReleasePool;

    uint32_t m_references = 1;
    uint32_t m_pooled = 0; // references that the pool will drop
};

// Objects that live to the end of the frame unless somebody takes a reference.
class ReleasePool
{
public:
    // Once a frame, after drawing. Objects pooled meanwhile wait for the next call.
    static void drain();
};

// Holds one reference.
template <class T> class Ref
{
public:
    Ref() = default;
    Ref(T* object) : m_object(object)
    {
        if (m_object)
            m_object->retain();
    }
    Ref(const Ref& other) : Ref(other.m_object) {}
    Ref(Ref&& other) noexcept : m_object(std::exchange(other.m_object, nullptr)) {}
    ~Ref()
    {
        if (m_object)
            m_object->release();
    }
    Ref& operator=(Ref other)
    {
        std::swap(m_object, other.m_object);
        return *this;
    }
    // Takes over the reference that a new object is born with.
    static Ref adopt(T* object)
    {
        Ref ref;
        ref.m_object = object;
        return ref;
    }

    T* get() const { return m_object; }
    T* operator->() const { return m_object; }
    T& operator*() const { return *m_object; }
    explicit operator bool() const { return m_object != nullptr; }

private:
    T* m_object = nullptr;
};

} // namespace engine
