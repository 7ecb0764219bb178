#include "uikit/SystemOpenAni.h"

#include "base/Text.h"
#include "effects/Players.h"
#include "effects/cae.h"
#include "engine/Layers.h"
#include "engine/Timers.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "menu/MenuM.h"

namespace {

constexpr int kTag = 10010, kDim = 125;
constexpr int kPriority = -199, kZ = -1;  // dialogs and tips lie over it
constexpr double kUnroll = 0.3, kFirstWord = 0.7, kPerWord = 0.4, kAfterWords = 0.9;
constexpr float kAside = 250;       // where the picture comes to rest, left of the middle
constexpr float kWordsFrom = -130;  // from the middle
constexpr Color kWordInk{120, 24, 2};

Action shake() {
    return sequence({scaleTo(0.2, 0.9f), scaleTo(0.2, 1)});
}

class Announcement : public TouchLayer {
public:
    explicit Announcement(SystemOpen opened) : TouchLayer(kPriority, true), opened_(std::move(opened)) {
        setName("SystemOpen");
        setTag(kTag);
        setZ(kZ);
        add<ColorLayer>(Color{0, 0, 0, 255}, kDim);
        Node& middle = add<Node>();
        middle.setPosition(Screen.cx, Screen.cy);
        addBanner(middle);
        addPicture(middle);
        addWords(middle);
    }

protected:
    void onEnter() override {
        TouchLayer::onEnter();
        locked_ = SceneM::lockTouches(*this);
        timers::after(*this, kPerWord * static_cast<double>(words_.size()) + kAfterWords, [this] { letGo(); });
        NotificationCenter::listen<LeavingScene>(*this, [this] { settle(); });
    }

private:
    /// Puts everything where it comes to rest, because a change of scene stops all movements.
    void settle() {
        banner_->setScale(1);
        picture_->setScale(1);
        picture_->setPosition(-kAside, 0);
        for (Label* word : words_) {
            word->setVisible(true);
            word->setScale(1);
        }
    }

    void letGo() {
        locked_.end();
        cae::PlayJsonAnim("confetti", "burst", {.node = *this, .pos = {Screen.cx, Screen.cy}});
        onTouch(*this, [this](const Touch& touch) {
            if (!touch.began()) return;
            const SystemOpen opened = opened_;
            remove();
            opened.func ? opened.func() : void(MenuM::clickMenu(opened.key, opened.value));
        });
    }

    void addBanner(Node& middle) {
        banner_ = &middle.add<Sprite>(res::common("comm_systip_bg"));
        Sprite& island = banner_->add<Sprite>(res::common("comm_island"));
        island.setPosition(banner_->size().width / 2 - kAside, banner_->size().height / 2 - 98);
        banner_->setScale(0.2f, 1);
        banner_->run(scaleTo(kUnroll, 1));
    }

    void addPicture(Node& middle) {
        picture_ = &middle.add<Node>();
        if (!opened_.hero.empty()) {
            constexpr float kHero = 1.5f;
            auto& hero = picture_->attach(ObjectFactory::newArmature(opened_.hero));
            hero.setScale(kHero);
            hero.setPosition(0, -70);
            animationOf(hero).play("stand", WrapMode::Loop);
        } else if (!opened_.buildName.empty()) {
            auto& building =
                picture_->attach(ObjectFactory::newArmature(opened_.buildName, ObjectFactory::Folder::MainScene));
            building.setPosition(0, -85);
            animationOf(building).play(opened_.buildName, WrapMode::Loop);
        } else {
            picture_->add<Sprite>(opened_.pic.empty() ? res::common("cellBack2") : opened_.pic);
            picture_->setName("Picture");
        }
        picture_->run(sequence({delay(kUnroll), moveTo(kUnroll, {-kAside, 0})}));
    }

    void addWords(Node& middle) {
        constexpr float kSize = 40, kMostWidth = 600;
        constexpr float kBlank = 0.25f;  // of the letters' size; labels leave out blanks at their ends
        const std::vector<std::string> words = split(opened_.str, ",");
        TextStyle style = ccs::outlined(kSize, ccs::COLOR_G_CREAM_COLOURED, 3);
        style.outlineColor = kWordInk;
        const float width = Label::measure(replaced(opened_.str, ",", ""), style);
        style.size *= std::min(1.0f, kMostWidth / std::max(width, 1.0f));
        float x = kWordsFrom;
        for (const std::string& word : words) {
            Label& label = middle.add<Label>(word, style);
            label.setAnchor(0, 0.5f);
            label.setPosition(x, 0);
            label.setVisible(false);
            label.setScale(2.4f);
            x += label.size().width + (word.ends_with(' ') ? kBlank * style.size : 0);
            label.run(sequence({delay(kFirstWord + kPerWord * static_cast<double>(words_.size())), show(),
                                scaleTo(0.1, 1.9f), scaleTo(0.1, 1), call([this] { stamp(); })}));
            words_.push_back(&label);
        }
    }

    /// A word has fallen on the cloth, which gives way. A plain picture jumps with it.
    void stamp() {
        for (Node* node : {static_cast<Node*>(banner_), picture_}) {
            if (node == picture_ && picture_->name() != "Picture") continue;
            node->stopActions();
            node->run(shake());
        }
    }

    SystemOpen opened_;
    Sprite* banner_ = nullptr;
    Node* picture_ = nullptr;
    std::vector<Label*> words_;
    Handle locked_;
};

}  // namespace

void UICommModule::createSystemOpenAni(SystemOpen opened) {
    SceneM::globalNode().attach(std::make_unique<Announcement>(std::move(opened)));
}
