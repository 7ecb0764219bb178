#include "store/PayWindow.h"

#include "engine/Label.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "framework/SceneM.h"

namespace {

constexpr int kPriority = -600, kZ = 10000;  // touched and drawn before everything else
constexpr const char* kName = "PayWindow";

}  // namespace

void PayWindow::open(Owner& asks, const std::string& product, std::function<void(bool)> answer) {
    Node& screen = SceneM::createGlobalNode();
    if (Node* older = screen.find(kName)) older->remove();
    TouchLayer& layer = screen.add<TouchLayer>(kPriority, true);
    layer.setName(kName);
    layer.setZ(kZ);
    std::unique_ptr<Node> window = layout::read("res/asset/common/json/payWindow.json");
    if (window) layer.attach(std::move(window));
    asks.own([window = Ref<Node>(layer)] {
        if (window) window->remove();
    });
    addComponent<PayWindow>(layer, product, std::move(answer));
}

void PayWindow::onAwake() {
    std::string name = product_;  // its brackets mark what stands out in the game
    std::erase_if(name, [](char sign) { return sign == '(' || sign == ')'; });
    get<Label>("Product").setText(name);
    onTap("PayBtn", [this] { answer(true); });
    onTap("DeclineBtn", [this] { answer(false); });
}

void PayWindow::answer(bool agreed) {
    const std::function<void(bool)> answer = answer_;
    root().remove();
    answer(agreed);
}
