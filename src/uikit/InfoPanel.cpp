#include "uikit/InfoPanel.h"

#include "engine/Layout.h"
#include "engine/ListView.h"
#include "engine/Touch.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/InfoPanels.h"

namespace {

constexpr double kSlide = 0.2;
constexpr float kMiddleX = 480, kY = 320, kShadow = 8;

}  // namespace

void InfoPanel::wireBox(std::function<void()> closed) {
    onBack("Btn_Close", [this, closed = std::move(closed)] {
        close();
        if (closed) closed();
    });
    onTap("Btn_Gain", [this] {
        slide();
        touches::dropSecondTap();  // it would shut the list again at once
    });

    Node& box = get("Img_Box2");
    std::unique_ptr<Node> page = layout::read("res/asset/common/atlas/uiComm/uiWays.json");
    if (!page) return;
    const float taller = box.size().height - page->size().height;
    for (const char* name : {"Way", "WaysTitle"}) page->get(name).setY(page->get(name).position().y + taller);
    for (const char* name : {"Well", "Ways"}) {
        Node& part = page->get(name);
        part.setSize(Size{part.size().width, part.size().height + taller});
        part.setY(part.position().y + taller / 2);
    }
    page->get<Label>("WaysTitle").setText(getTips("str_the_way_get"));
    box.attach(std::move(page));
}

void InfoPanel::slide() {
    slidOut_ = !slidOut_;
    Node &page = get("Img_Box"), &ways = get("Img_Box2");
    const float aside = slidOut_ ? page.size().width / 2 - kShadow : 0;
    ways.setVisible(true);
    for (const char* name : {"Clasp", "Clasp2"}) get(name).setVisible(false);
    page.run(sequence({moveTo(kSlide, {kMiddleX + aside, kY}), call([this] {
                           for (const char* name : {"Clasp", "Clasp2"}) get(name).setVisible(slidOut_);
                       })}));
    ways.run(moveTo(kSlide, {kMiddleX - aside, kY}));
}

void InfoPanel::hideWays() {
    Node& go = get("Btn_Go");
    get("Btn_Gain").setVisible(false);
    go.setX(go.parent()->size().width / 2);
}

void InfoPanel::setDeed(const std::string& caption) {
    get<Sprite>("GoCaption").setPicture(getLanguagePath(res::common(caption)));
}

void InfoPanel::askForWays(int id, ItemM::Wanted wanted) {
    ItemM::getItemOutputSource(*this, id, wanted,
                               [this](const std::vector<ItemM::ItemSource>& ways) { showWays(ways, "repeat"); });
}

void InfoPanel::showWays(const std::vector<ItemM::ItemSource>& ways, std::string formType) {
    auto& list = get<ListView>("Ways");
    if (ways.empty()) {
        Label& none = get("Well").add<Label>(getTips("str_donot_have_drop"), ccs::outlined(17));
        none.setPosition(get("Well").size().center());
        return;
    }
    list.fill(ways, [this, formType](Node& row, const ItemM::ItemSource& way) {
        UICommModule::showSource(*this, row, way, [this, formType](int idx) {
            close();
            NotificationCenter::postEvent(OnJumpToInstance{idx, formType});
        });
    });
}

void InfoPanel::addFact(const std::string& caption, const std::string& text) {
    auto rich = std::make_unique<RichText>();
    rich->text(text, ccs::plain(16, ccs::kInk));
    addFact(caption, std::move(rich));
}

void InfoPanel::addFact(const std::string& caption, std::unique_ptr<RichText> text) {
    constexpr float kEdge = 8, kCaption = 92, kGap = 12;
    auto& view = get<ScrollView>("Panel_Info");
    Node& page = view.inner();
    const float width = view.size().width - 2 * kEdge;
    Node& row = page.add<Node>();
    Label& name = row.add<Label>(punctuated(caption, ':'), ccs::plain(15, ccs::kQuietInk));
    name.setBox({kCaption - 6, name.size().height}, true);
    text->setWidth(width - kCaption);
    Node& words = row.attach(std::move(text));
    const float height = std::max(name.size().height, words.size().height);
    row.setSize(Size{width, height});
    name.setAnchor(0, 1);
    name.setPosition(0, height);
    words.setAnchor(0, 1);
    words.setPosition(kCaption, height);
    facts_.emplace_back(row);

    float whole = kEdge;
    for (const Ref<Node>& fact : facts_) whole += fact->size().height + kGap;
    view.setInnerSize({view.size().width, whole});
    float y = page.size().height - kEdge;
    for (const Ref<Node>& fact : facts_) {
        fact->setAnchor(0, 1);
        fact->setPosition(kEdge, y);
        y -= fact->size().height + kGap;
    }
    if (facts_.size() > 1) {
        Sprite& line = row.add<Sprite>(res::common("comm_line"));
        line.setSize(Size{width, 8});
        line.setPosition(width / 2, height + kGap / 2);
    }
}
