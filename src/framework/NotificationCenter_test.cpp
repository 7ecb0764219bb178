#include "framework/NotificationCenter.h"

#include <gtest/gtest.h>

namespace {

struct Sold {
    int count = 0;
};
struct Closed {};

}  // namespace

TEST(NotificationCenter, ListenersShareWhatIsPostedAndMayKeepIt) {
    Owner owner;
    std::string heard;
    NotificationCenter::listen<Sold>(owner, [&](Sold& sold) { heard += std::to_string(sold.count++); });
    NotificationCenter::listen<Sold>(owner, [&](const Sold& sold) { return sold.count != 8; });
    NotificationCenter::listen<Sold>(owner, [&] { heard += "!"; });
    NotificationCenter::postEvent(Closed{});
    NotificationCenter::postEvent(Sold{5});
    Sold sold{7};
    NotificationCenter::postEvent(sold);
    EXPECT_EQ(heard, "5!7");
    EXPECT_EQ(sold.count, 8);
}

TEST(NotificationCenter, MessagesAreToldByTheirNumber) {
    Owner owner;
    std::string heard;
    NotificationCenter::board().listen(owner, 524, [&](const Value& data) { heard += data["count"].text(); });
    NotificationCenter::postEvent(524, Value::object({{"count", 3}}));
    NotificationCenter::postEvent(525, Value::object({{"count", 4}}));
    EXPECT_EQ(heard, "3");
}

TEST(NotificationCenter, ToleratesChangeDuringDelivery) {
    Owner owner;
    std::string heard;
    Handle first, third;
    first = NotificationCenter::listen<Closed>(owner, [&] {
        heard += 'a';
        first.end();
        third.end();
        NotificationCenter::listen<Closed>(owner, [&] { heard += 'd'; });
    });
    NotificationCenter::listen<Closed>(owner, [&] { heard += 'b'; });
    third = NotificationCenter::listen<Closed>(owner, [&] { heard += 'c'; });
    NotificationCenter::postEvent(Closed{});
    NotificationCenter::postEvent(Closed{});
    EXPECT_EQ(heard, "abbd");
}
