#include "framework/NotificationCenter.h"

#include <gtest/gtest.h>

TEST(NotificationCenter, DeliversByNameWithoutRegardToCapitals) {
    Owner owner;
    std::string heard;
    NotificationCenter::listen(owner, "onFirstRecharge", [&](Event& event) { heard += event.name + ' '; });
    NotificationCenter::listen(owner, "524", [&](const Value& data) { heard += data["count"].text() + ' '; });
    NotificationCenter::postEvent("ONFIRSTRECHARGE");
    NotificationCenter::postEvent(524, Value::object({{"count", 3}}));
    NotificationCenter::postEvent("nobody listens");
    Event named;
    named.name = "x";
    NotificationCenter::postEvent("onFirstRecharge", named);
    EXPECT_EQ(heard, "ONFIRSTRECHARGE 3 x ");
}

TEST(NotificationCenter, ListenersShareWhatIsPostedAndMayKeepIt) {
    struct Sold {
        int count = 0;
    };
    Owner owner;
    std::string heard;
    NotificationCenter::listen(owner, "sold", [&](Event& event) {
        heard += std::to_string(event.as<Sold>().count);
        event.data.set("seen", true);
    });
    NotificationCenter::listen(owner, "sold", [&](const Value& data) { return !data["seen"].truth(); });
    NotificationCenter::listen(owner, "sold", [&] { heard += "never"; });
    NotificationCenter::postEvent("sold", Sold{7});
    EXPECT_EQ(heard, "7");
}

TEST(NotificationCenter, ToleratesChangeDuringDelivery) {
    Owner owner;
    std::string heard;
    Handle first, third;
    first = NotificationCenter::listen(owner, "e", [&] {
        heard += 'a';
        first.end();
        third.end();
        NotificationCenter::listen(owner, "e", [&] { heard += 'd'; });
    });
    NotificationCenter::listen(owner, "e", [&] { heard += 'b'; });
    third = NotificationCenter::listen(owner, "e", [&] { heard += 'c'; });
    NotificationCenter::postEvent("e");
    NotificationCenter::postEvent("e");
    EXPECT_EQ(heard, "abbd");
}
