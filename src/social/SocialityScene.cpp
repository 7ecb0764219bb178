#include "social/SocialityScene.h"

#include "framework/SceneM.h"
#include "social/SocialityController.h"
#include "social/UIChatController.h"

void SocialityScene::onAwake() {
    SceneM::open<SocialityController>();
    SceneM::openAt<UIChatController>({.priority = -1, .z = 1000});
}
