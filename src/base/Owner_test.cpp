#include "base/Owner.h"

#include <gtest/gtest.h>

TEST(Owner, EndsWhatItStarted) {
    Listeners<int> listeners;
    int heard = 0;
    Owner stays;
    listeners.add(stays, [&](int) { ++heard; });
    {
        Owner goes;
        listeners.add(goes, [&](int) { heard += 10; });
        goes.own([] { throw std::runtime_error("no end"); });
        listeners.call(1);
    }
    listeners.call(1);
    EXPECT_EQ(heard, 12);
}

TEST(Listeners, TolerateChangeWhileTheyAreCalled) {
    Listeners<> listeners;
    Owner owner;
    std::string heard;
    Handle third;
    listeners.add(owner, [&] {
        heard += "a";
        third.end();
        listeners.add(owner, [&] { heard += "d"; });
    });
    listeners.add(owner, [&] { heard += "b"; });
    third = listeners.add(owner, [&] { heard += "c"; });
    listeners.call();
    EXPECT_EQ(heard, "ab");
    owner.endAll();
    EXPECT_TRUE(listeners.empty());
}

TEST(Ref, TurnsInertWhenItsTargetGoes) {
    struct Thing : Owner {
        int calls = 0;
    };
    auto thing = std::make_unique<Thing>();
    const Ref<Thing> ref(*thing);
    ++ref->calls;
    EXPECT_EQ(thing->calls, 1);
    thing.reset();
    EXPECT_FALSE(ref);
    ++ref->calls;
}
