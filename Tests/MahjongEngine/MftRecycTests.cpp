/*
 * Checks the pools that lend a checker for a fan id. They exist from the first init_mft_recyc to
 * the matching last done_mft_recyc, and lent checkers return through release_fan_func. One test
 * ends a process while a reference is still held, which lastReference then drops among the last
 * destructors.
 */
#include "MftRecyc.h"

#include <gtest/gtest.h>

#include <cstdlib>

namespace {

// Among the first objects of the process, so it is one of the last to go.
struct LastReference
{
    // Set only in the child process of the exit test, so the ordinary run drops no reference here.
    bool held = false;
    ~LastReference()
    {
        if (held)
            done_mft_recyc();
    }
} lastReference;

TEST(FanPools, ExistWhileTheyAreReferred)
{
    EXPECT_EQ(create_fan_func(106), nullptr);
    EXPECT_EQ(init_mft_recyc(), 1);
    EXPECT_EQ(init_mft_recyc(), 2);
    EXPECT_EQ(done_mft_recyc(), 1);
    _IsFanType* checker = create_fan_func(106);
    ASSERT_NE(checker, nullptr);
    EXPECT_EQ(release_fan_func(checker), 1);
    EXPECT_EQ(done_mft_recyc(), 0);
    // The count stops at zero.
    EXPECT_EQ(done_mft_recyc(), 0);
    _IsFanTypeAnGang own;
    EXPECT_EQ(release_fan_func(&own), 0);
}

TEST(FanPools, LendOneCheckerForEachFanAndLendItAgain)
{
    init_mft_recyc();
    for (int32_t id = -1; id <= 1100; ++id) {
        _IsFanType* checker = create_fan_func(id);
        ASSERT_EQ(checker != nullptr, (id >= 1 && id <= 177) || (id >= 1001 && id <= 1021)) << id;
        if (!checker)
            continue;
        EXPECT_EQ(checker->getid(), id);
        _IsFanType* second = create_fan_func(id);
        EXPECT_NE(second, checker);
        // The second goes back first, so the order of return, not of creation, decides which is
        // lent next.
        EXPECT_EQ(release_fan_func(second), 1);
        EXPECT_EQ(release_fan_func(checker), 1);
        EXPECT_EQ(create_fan_func(id), second) << "the one that has waited longest";
        release_fan_func(second);
    }
    EXPECT_EQ(release_fan_func(nullptr), 0);
    done_mft_recyc();
}

TEST(FanPools, OutliveTheirLastReferenceAtTheEndOfTheProcess)
{
    const auto endWithReference = [] {
        init_mft_recyc();
        release_fan_func(create_fan_func(106));
        lastReference.held = true;
        std::exit(0);
    };
    EXPECT_EXIT(endWithReference(), testing::ExitedWithCode(0), "");
}

TEST(FanPools, ACheckerWithoutAnEngineKnowsNothing)
{
    const _IsFanTypeAnGang checker;
    EXPECT_EQ(checker.getmf(), nullptr);
    EXPECT_EQ(checker.getmd(), nullptr);
    EXPECT_EQ(checker.getmr(), nullptr);
    EXPECT_EQ(checker.getseat(), 0);
}

} // namespace
