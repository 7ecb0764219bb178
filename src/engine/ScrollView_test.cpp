#include "engine/ScrollView.h"

#include "engine/Button.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "engine/StageTest.h"

namespace {

class ScrollTest : public StageTest {
protected:
    /// A view in the lower left corner of the screen.
    template <class View, class... Arguments>
    View& show(Arguments... arguments) {
        View& view = scene().add<View>(arguments...);
        view.setAnchor(0, 0);
        return view;
    }
    static void rest(ScrollView& view) {
        EXPECT_TRUE(hand::waitFor([&] { return !view.scrolling(); }, 5));
    }
};

std::unique_ptr<Node> cell(Size size) {
    auto made = std::make_unique<Panel>(size);
    made->setName("cell");
    return made;
}

}  // namespace

TEST_F(ScrollTest, ADragTakesTheGestureFromAButtonAndATapDoesNot) {
    auto& view = show<ScrollView>(Size{200, 200}, ScrollView::Direction::Vertical);
    view.setInnerSize({200, 1000});
    auto& button = view.inner().add<Button>();
    button.setSize(200, 100);
    button.setPosition(100, 900);
    int taps = 0, cancelled = 0, taken = 0;
    view.onTouch(owner, [&](const Touch& touch) { taken += touch.began(); });
    button.onTap(owner, [&] { ++taps; });
    button.onTouch(owner, [&](const Touch& touch) { cancelled += touch.cancelled(); });

    hand::drag({100, 60}, {104, 64});
    EXPECT_EQ(taps, 1);
    hand::drag({100, 60}, {160, 62});
    EXPECT_EQ(taps, 2) << "across a vertical view nothing scrolls";
    hand::drag({100, 60}, {100, 130}, 0.5);
    EXPECT_EQ(taps, 2);
    EXPECT_EQ(cancelled, 1);
    EXPECT_EQ(taken, 1);
    rest(view);
    EXPECT_GT(view.offset().y, 60);

    view.setOffset({});
    view.setTouchable(false);
    hand::drag({100, 60}, {100, 130});
    EXPECT_EQ(view.offset().y, 0);
    EXPECT_EQ(taps, 3) << "what lies in a view that stands still is tapped as ever";
}

TEST_F(ScrollTest, SwingsOutAndBouncesBackToItsBorders) {
    auto& view = show<ScrollView>(Size{200, 200}, ScrollView::Direction::Vertical);
    view.setInnerSize({200, 500});
    std::vector<ScrollView::Event> events;
    view.onEvent(owner, [&](ScrollView::Event event) {
        if (event != ScrollView::Event::Scrolling) events.push_back(event);
    });
    hand::drag({100, 40}, {100, 100}, 0.2);
    const float atRelease = view.offset().y;
    rest(view);
    EXPECT_GT(view.offset().y, atRelease + 30);

    hand::drag({100, 20}, {100, 190}, 0.05);
    rest(view);
    EXPECT_FLOAT_EQ(view.offset().y, 300);
    using enum ScrollView::Event;
    EXPECT_EQ(events, (std::vector{Settled, Bottom, BounceBottom, Settled}));

    view.setBounce(false);
    hand::drag({100, 100}, {100, 190}, 0.05);
    EXPECT_FLOAT_EQ(view.offset().y, 300);
    view.scrollToPercent({0, 50}, 0.4);
    hand::wait(0.2);
    EXPECT_LT(view.offset().y, 300);
    rest(view);
    EXPECT_FLOAT_EQ(view.offset().y, 150);

    view.setOffset({0, 400});
    EXPECT_FLOAT_EQ(view.offset().y, 300);
    view.setOffset({0, 400}, true);
    EXPECT_FLOAT_EQ(view.offset().y, 400);
    hand::drag({100, 100}, {100, 120});
    rest(view);
    EXPECT_FLOAT_EQ(view.offset().y, 300);
}

TEST_F(ScrollTest, ContentMayShrinkWhileItGlides) {
    auto& view = show<ScrollView>(Size{200, 200}, ScrollView::Direction::Vertical);
    for (const bool swings : {false, true}) {
        view.setInnerSize({200, 1000});
        view.setOffset({0, 700});
        if (swings)
            hand::drag({100, 20}, {100, 180}, 0.05);
        else
            view.scrollToPercent({0, 100}, 0.5);
        hand::wait(0.1);
        ASSERT_TRUE(view.scrolling());
        view.setInnerSize({200, 400});
        rest(view);
        EXPECT_FLOAT_EQ(view.offset().y, 200);
    }
}

TEST_F(ScrollTest, PagesTurnAcrossAndTheirListsScrollUpright) {
    auto& pages = show<PageView>(Size{300, 300});
    std::vector<ScrollView*> lists;
    for (int i = 0; i < 3; ++i) {
        lists.push_back(&pages.addPage().add<ScrollView>(Size{300, 300}, ScrollView::Direction::Vertical));
        lists[i]->setAnchor(0, 0);
        lists[i]->setInnerSize({300, 900});
    }
    std::vector<int> turned;
    pages.onTurned(owner, [&](int index) { turned.push_back(index); });

    hand::drag({150, 100}, {170, 220});
    rest(*lists[0]);
    EXPECT_GT(lists[0]->offset().y, 80);
    EXPECT_EQ(pages.offset().x, 0) << "a drag upward leaves the page where it is";

    hand::drag({250, 150}, {150, 170}, 0.1);
    rest(pages);
    hand::drag({200, 150}, {180, 152}, 1);
    rest(pages);
    EXPECT_EQ(turned, (std::vector{1, 1})) << "a slow short drag falls back";
    EXPECT_EQ(lists[1]->offset().y, 0);
    pages.turnTo(7);
    hand::wait(0.05);
    hand::tap(Vec2{150, 150});
    EXPECT_EQ(pages.current(), 2) << "a tap doesn't stop the turn";
    rest(pages);
    EXPECT_FLOAT_EQ(pages.offset().x, 600);
    pages.removePage(0);
    EXPECT_EQ(pages.current(), 1);
    EXPECT_FLOAT_EQ(pages.offset().x, 300);
    pages.turnTo(0);
    hand::wait(0.1);
    pages.removePage(1);
    rest(pages);
    EXPECT_FLOAT_EQ(pages.offset().x, 0);
}

TEST_F(ScrollTest, ALongListFillsItselfOverSeveralFrames) {
    auto& list = show<ListView>(Size{200, 100}, ScrollView::Direction::Vertical, 10);
    list.setTemplate(cell({200, 40}));
    int prepared = 0;
    list.fill(50, [&](Node& made, int) { made.setName("row"), ++prepared; });
    EXPECT_EQ(hand::see("row#2"), list.cell(1));
    EXPECT_GE(prepared, 3);
    EXPECT_LT(prepared, 10);
    EXPECT_FLOAT_EQ(list.inner().size().height, 50 * 40 + 49 * 10) << "the whole length from the start";
    hand::wait(0.5);
    EXPECT_EQ(list.count(), 50);
    EXPECT_FLOAT_EQ(list.cell(49)->box().y, 0);

    list.fill(20, [&](Node&, int index) {
        if (index == 1) list.clear();
    });
    hand::wait(0.2);
    EXPECT_EQ(list.count(), 0) << "a list that is emptied while it fills stays empty";

    std::vector<int> made;
    list.fill(20, [&](Node&, int index) { made.push_back(index); });
    list.removeCell(*list.cell(0));
    hand::wait(0.2);
    EXPECT_EQ(made.size(), 20u);
    EXPECT_EQ(made.back(), 19) << "a cell that went meanwhile isn't made up for";
}

TEST_F(ScrollTest, AListMayGrowWhileItTellsThatItScrolls) {
    auto& list = show<ListView>(Size{200, 100}, ScrollView::Direction::Vertical, 10);
    for (int i = 0; i < 6; ++i) list.addCell(cell({200, 40}));
    list.scrollToPercent({0, 100});
    list.onEvent(owner, [&](ScrollView::Event) {
        if (list.count() < 9) list.addCell(cell({200, 40}));
    });
    for (int i = 0; i < 3; ++i) list.removeCell(*list.cell(0));
    EXPECT_GT(list.count(), 3);
    for (int i = 1; i < list.count(); ++i)
        EXPECT_FLOAT_EQ(list.cell(i)->box().top(), list.cell(i - 1)->box().y - 10) << i;

    list.scrollToPercent({0, 100});
    while (list.count() < 9) list.addCell(cell({200, 40}));
    list.clear();
    ASSERT_GT(list.count(), 0);
    EXPECT_FLOAT_EQ(list.cell(0)->box().top(), 100) << "also when it was emptied";
}

TEST_F(ScrollTest, CellsKeepTheirOrderAndTellWhichWasTapped) {
    auto& list = show<ListView>(Size{210, 200}, ScrollView::Direction::Vertical, 10);
    list.setColumns(2, 10);
    for (int i = 0; i < 5; ++i) list.addCell(cell({100, 40}));
    std::vector<int> tapped;
    list.onCell(owner, [&](int index, Node& made) {
        EXPECT_EQ(&made, list.cell(index));
        tapped.push_back(index);
    });
    hand::tap({160, 130});
    list.cell(0)->remove();
    hand::wait();
    hand::tap({50, 180});
    hand::tap({50, 20});
    EXPECT_EQ(tapped, (std::vector{3, 0}));
    list.cell(0)->setSize(100, 90);
    hand::wait();
    EXPECT_FLOAT_EQ(list.cell(2)->box().top(), 100) << "the next row stands below the highest cell";

    Node& newest = list.addCell(cell({100, 40}));
    list.moveCell(newest, 0);
    EXPECT_EQ(list.cell(0), &newest);
    EXPECT_FLOAT_EQ(newest.box().top(), 200);
    list.moveCell(newest, 99);
    EXPECT_EQ(list.indexOf(newest), 4);
}
