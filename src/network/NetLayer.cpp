#include "network/NetLayer.h"

#include "framework/ModelLayer.h"
#include "framework/Screen.h"
#include "network/WaitingBox.h"

void NetLayer::onAwake() {
    addComponent<ModelLayer>(root());
    root().add<WaitingBox>().setPosition(Screen.cx, Screen.cy);
}
