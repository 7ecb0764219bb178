#include "engine/Layout.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Digits.h"
#include "engine/EditBox.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "engine/Progress.h"
#include "engine/ScrollView.h"
#include "engine/Slider.h"
#include "engine/StageTest.h"

#include <filesystem>

namespace {

const char* const kStyles = R"({
    "panel": {"window": {"fill": "#112233", "touch": true}},
    "label": {"": {"font": 18}, "title": {"like": "", "color": "#ffe6a0"},
              "round": {"like": "about"}, "about": {"like": "round"}},
    "button": {"gold": {"caption": {"font": 16, "color": "#ff0000"}, "size": [100, 40]}},
    "templates": {"hero": {"panel": "", "size": [80, 80], "name": "Hero", "children": [{"label": "", "name": "Level"}]},
                  "endless": {"node": "", "children": [{"template": "endless"}]}}
})";

class LayoutTest : public StageTest {
protected:
    LayoutTest()
        : folder_(testing::TempDir() + "layouts" + std::to_string(::getpid())), before_(files::searchFolders()) {
        files::addSearchFolder(folder_, true);
        write("styles.json", kStyles);
        layout::setLanguage("CN");
        logs::setQuiet(true);
    }
    ~LayoutTest() override {
        logs::setQuiet(false);
        layout::setTextSource(nullptr);
        layout::setTraditional(nullptr);
        files::setSearchFolders(before_);
        std::filesystem::remove_all(folder_);
    }

    void write(const std::string& name, std::string_view text) { files::write(folder_ + "/" + name, text); }
    std::unique_ptr<Node> read(const std::string& text) {
        write("layout" + std::to_string(++written_) + ".json", text);
        return layout::read("layout" + std::to_string(written_) + ".json");
    }

private:
    std::string folder_;
    std::vector<std::string> before_;
    int written_ = 0;
};

/// Error lines that the function causes.
std::vector<std::string> errorsOf(const std::function<void()>& function) {
    static std::vector<std::string> lines;
    static bool watching = [] {
        logs::watch([](logs::Level level, const std::string& line) {
            if (level == logs::Level::Error) lines.push_back(line);
        });
        return true;
    }();
    EXPECT_TRUE(watching);
    lines.clear();
    function();
    return lines;
}

}  // namespace

TEST_F(LayoutTest, StylesPartsCellsAndLanguagesMakeAScreen) {
    const std::string text = R"({"styles": "styles.json", "size": [960, 640], "children": [
        {"panel": "window", "name": "Window", "at": [480, 320], "size": [640, 410], "children": [
            {"label": "title", "name": "Title", "text": {"CN": "选择", "EN": "Choose"}},
            {"repeat": 4, "columns": 2, "at": [170, 300], "step": [290, 65], "cell":
                {"panel": "", "name": "Server#", "at": [0, 0], "size": [278, 56],
                 "children": [{"label": "", "name": "Name#", "text": "@server"}]}},
            {"template": "hero", "name": "First", "at": [40, 40], "with": {"Level": {"text": "12"}}},
            {"button": "gold", "name": "Ok", "at": [320, 40], "text": "OK", "caption": {"font": 20}}]}]})";
    layout::setTextSource([](const std::string& key) { return "<" + key + ">"; });
    std::unique_ptr<Node> root;
    EXPECT_EQ(errorsOf([&] { root = read(text); }), std::vector<std::string>());
    ASSERT_TRUE(root);
    EXPECT_EQ(root->box(), (Rect{0, 0, 960, 640}));
    EXPECT_EQ(root->get("Window").box(), (Rect{160, 115, 640, 410}));
    EXPECT_TRUE(root->get("Window").touchable());

    auto& title = root->get<Label>("Title");
    EXPECT_EQ(title.text(), "选择");
    EXPECT_EQ(title.style().size, 18);
    EXPECT_EQ(title.style().color, (Color{0xff, 0xe6, 0xa0, 255}));
    EXPECT_EQ(title.position(), (Vec2{320, 205})) << "the parent's middle";

    EXPECT_EQ(root->get("Server4").position(), (Vec2{460, 235}));
    EXPECT_EQ(root->get("Server4").get<Label>("Name4").text(), "<server>");
    EXPECT_EQ(root->get("First").position(), (Vec2{40, 40}));
    EXPECT_EQ(root->get("First").get<Label>("Level").text(), "12");

    auto& button = root->get<Button>("Ok");
    EXPECT_EQ(button.size(), (Size{100, 40}));
    EXPECT_EQ(button.caption().style().size, 20);
    EXPECT_EQ(button.caption().style().color, (Color{255, 0, 0, 255}));

    layout::setLanguage("EN");
    EXPECT_EQ(read(text)->get<Label>("Title").text(), "Choose");
}

TEST_F(LayoutTest, AWholeTreeOfWidgetsCanBeClonedAndOutlivesItsOriginal) {
    std::unique_ptr<Node> root = read(R"({"size": [960, 640], "children": [
        {"button": "", "name": "Button", "at": [100, 100], "size": [100, 50], "text": "Go"},
        {"check": "", "name": "Check", "at": [250, 100], "size": [50, 50], "selected": true},
        {"slider": "", "name": "Slider", "at": [400, 100], "size": [100, 30], "percent": 30},
        {"bar": "", "name": "Bar", "at": [600, 100], "size": [100, 30], "percent": 40},
        {"edit": "", "name": "Edit", "at": [750, 100], "size": [100, 40]},
        {"list": "", "name": "List", "at": [100, 300], "size": [100, 100], "cell": {"panel": "", "size": [90, 30]},
         "children": [{"panel": "", "size": [90, 60]}, {"panel": "", "size": [90, 60]}]},
        {"page": "", "name": "Pages", "at": [250, 300], "size": [100, 100], "children": [{"panel": ""}, {"panel": ""}]},
        {"clip": "", "name": "Clip", "at": [400, 300], "size": [50, 50], "mask": {"panel": "", "fill": "#ffffff"}},
        {"rich": "", "name": "Rich", "at": [600, 300], "width": 200, "parts": ["one ", {"text": "two", "font": 30}]}]})");
    std::unique_ptr<Node> copy = root->clone();
    root = nullptr;
    const Node& shown = scene().attach(std::move(copy));
    hand::wait();

    int taps = 0;
    shown.get("Button").onTap(owner, [&] { ++taps; });
    EXPECT_TRUE(hand::tap("Button"));
    EXPECT_EQ(taps, 1);
    EXPECT_EQ(hand::read("Button"), "Go");
    EXPECT_TRUE(shown.get<CheckBox>("Check").selected());
    EXPECT_TRUE(hand::tap("Check"));
    EXPECT_FALSE(shown.get<CheckBox>("Check").selected());
    EXPECT_EQ(shown.get<Slider>("Slider").percent(), 30);
    EXPECT_EQ(shown.get<Progress>("Bar").percent(), 40);
    EXPECT_TRUE(hand::type("Edit", "text"));
    EXPECT_EQ(hand::read("Edit"), "text");
    EXPECT_EQ(hand::read("Rich"), "one two");
    auto& list = shown.get<ListView>("List");
    list.addCell();
    EXPECT_EQ(list.count(), 3);
    EXPECT_EQ(list.largestOffset(), (Vec2{0, 50}));
    hand::drag({250, 300}, {180, 300}, 0.1);
    EXPECT_EQ(shown.get<PageView>("Pages").current(), 1);
}

TEST_F(LayoutTest, WhatARoundCornerCutsOffCannotBeTouched) {
    const Node& shown = scene().attach(read(R"({"size": [960, 640], "children": [
        {"clip": "", "at": [100, 100], "size": [80, 60], "corner": 30, "children": [
            {"panel": "", "name": "Inside", "size": [80, 60], "fill": "#ffffff", "touch": true}]}]})"));
    hand::wait();
    int taps = 0;
    shown.get("Inside").onTap(owner, [&] { ++taps; });
    hand::tap(Vec2{64, 74});
    EXPECT_EQ(taps, 0);
    for (const Vec2 inside : {Vec2{62, 100}, Vec2{100, 72}, Vec2{72, 80}}) hand::tap(inside);
    EXPECT_EQ(taps, 3);
}

TEST_F(LayoutTest, WhatIsWrongGivesOneLineThatNamesThePlaceAndTheRestStands) {
    struct Case {
        const char* entry;
        const char* told;
    };
    const Case cases[] = {
        {R"({"label": "", "size": "large"})", "children[0].size is no pair of numbers"},
        {R"({"label": "", "size": [1, -2]})", "size is below zero"},
        {R"({"label": "shiny"})", "label has no style 'shiny'"},
        {R"({"label": "", "colour": "#ffffff"})", "colour is no key"},
        {R"({"label": "", "color": "#12"})", "color is no colour"},
        {R"({"label": "", "text": {"FR": "Non"}})", "text has no text for CN"},
        {R"({"node": "", "children": {"label": ""}})", "children[0].children is no list"},
        {R"({"node": "", "children": [7]})", "children[0].children[0] is no entry"},
        {R"({"template": "nobody"})", "template 'nobody' isn't there"},
        {R"({"template": "endless"})", "template 'endless' holds itself"},
        {R"({"label": "round"})", "extends it in turn"},
        {R"({"repeat": 1000000000, "cell": {"node": ""}})", "more than 20000 nodes"},
        {R"({"scroll": "", "way": "sideways"})", "way can't be 'sideways'"},
        {R"({"image": "none.png"})", "children[0].picture is missing: 'none.png'"},
        {R"({"skeleton": "none.xml", "play": "run"})", "children[0].picture is missing: 'none.xml'"},
        {R"({"node": "", "z": "a", "turn": "b", "tag": "c", "at": "d", "scale": "e", "reach": "f", "opacity": 1})",
         "(and 1 more)"},
    };
    for (const Case& one : cases) {
        std::unique_ptr<Node> root;
        std::vector<std::string> errors = errorsOf([&] {
            root = read(fmt::format(R"({{"styles": "styles.json", "children": [{}, {{"node": "", "name": "Last"}}]}})",
                                    one.entry));
        });
        ASSERT_EQ(errors.size(), 1u) << one.entry << '\n' << fmt::format("{}", fmt::join(errors, "\n"));
        EXPECT_NE(errors[0].find(one.told), std::string::npos) << errors[0];
        EXPECT_NE(errors[0].find(".json"), std::string::npos) << errors[0];
        ASSERT_TRUE(root);
        const bool endless = std::string_view(one.entry).starts_with("{\"repeat");
        EXPECT_EQ(root->find("Last") != nullptr, !endless) << one.entry;
    }
    for (const char* broken : {"", "[1, 2]", "{\"size\": [960,"}) {
        std::unique_ptr<Node> root;
        EXPECT_EQ(errorsOf([&] { root = read(broken); }).size(), 1u);
        EXPECT_FALSE(root);
    }
}

TEST_F(LayoutTest, TaiwanReadsTheChineseTextUnlessItHasItsOwn) {
    layout::setLanguage("TW");
    layout::setTraditional([](std::string_view chinese) { return "traditional " + std::string(chinese); });
    const std::string text = R"({"children": [
        {"label": "", "name": "Same", "text": {"CN": "商店", "EN": "Shop"}},
        {"label": "", "name": "Own", "text": {"CN": "充值", "EN": "Top up", "TW": "儲值"}}]})";
    const std::unique_ptr<Node> root = read(text);
    ASSERT_TRUE(root);
    EXPECT_EQ(root->get<Label>("Same").text(), "traditional 商店");
    EXPECT_EQ(root->get<Label>("Own").text(), "儲值");
}
