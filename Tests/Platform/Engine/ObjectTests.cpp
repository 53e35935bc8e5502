/*
 * Checks counted references: an object starts with one, a Ref adds one while it lives, and the
 * pool later drops those given to it by autorelease. A static count of living objects tells
 * whether something was destroyed without touching the object itself.
 */
#include "Object.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

struct Counted : Object
{
    Counted() { ++living; }
    ~Counted() override
    {
        --living;
        if (onDeath)
            onDeath();
    }

    void (*onDeath)() = nullptr;
    static inline int living = 0;
};

} // namespace

TEST(ObjectTest, DiesWithItsLastReference)
{
    auto* object = new Counted;
    EXPECT_EQ(object->references(), 1u);
    {
        const Ref<Counted> one(object);
        const Ref<Counted> two = one;
        EXPECT_EQ(object->references(), 3u);
    }
    EXPECT_EQ(Counted::living, 1);
    object->release();
    EXPECT_EQ(Counted::living, 0);
}

TEST(ObjectTest, PoolDropsOneReferenceForEachTimeItWasAsked)
{
    auto* object = new Counted;
    object->retain();
    object->retain();
    object->autorelease();
    object->autorelease();
    // Asking changes nothing yet; the drain drops two at once, and a second drain finds nothing
    // left to do.
    EXPECT_EQ(object->references(), 3u);
    ReleasePool::drain();
    EXPECT_EQ(object->references(), 1u);
    ReleasePool::drain();
    EXPECT_EQ(object->references(), 1u);
    object->release();
    EXPECT_EQ(Counted::living, 0);
}

TEST(ObjectTest, PooledObjectsMayBeDeletedAndMadeWhileThePoolIsEmptied)
{
    // Static because onDeath is a plain function pointer, whose lambda cannot capture.
    static Counted* victim;
    const auto killer = [] {
        auto* object = new Counted;
        object->onDeath = [] {
            delete victim;
            ReleasePool::drain();
            (new Counted)->autorelease();
        };
        return object;
    };
    // Pooled before the victim, so it dies while the victim still waits in the pool that is being
    // emptied.
    killer()->autorelease();
    victim = new Counted;
    victim->autorelease();
    ReleasePool::drain();
    EXPECT_EQ(Counted::living, 1); // the one made meanwhile waits for the next frame
    ReleasePool::drain();
    EXPECT_EQ(Counted::living, 0);
}
