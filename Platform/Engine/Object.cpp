#include "Object.h"

#include <algorithm>
#include <vector>

namespace engine {

namespace {

using Objects = std::vector<Object*>;

// Never destroyed: objects may still die while the program ends.
Objects& waiting()
{
    static Objects& objects = *new Objects;
    return objects;
}

// What the running drain has yet to release.
Objects& leaving()
{
    static Objects& objects = *new Objects;
    return objects;
}

} // namespace

Object::~Object()
{
    if (m_pooled == 0)
        return;
    std::erase(waiting(), this);
    std::ranges::replace(leaving(), this, static_cast<Object*>(nullptr));
}

void Object::release()
{
    if (--m_references == 0)
        delete this;
}

void Object::autorelease()
{
    ++m_pooled;
    waiting().push_back(this);
}

void ReleasePool::drain()
{
    if (!leaving().empty())
        return; // called from a destructor that an outer drain runs
    leaving().swap(waiting());
    for (size_t i = 0; i < leaving().size(); ++i) {
        if (Object* object = std::exchange(leaving()[i], nullptr)) {
            --object->m_pooled;
            object->release();
        }
    }
    leaving().clear();
}

} // namespace engine
