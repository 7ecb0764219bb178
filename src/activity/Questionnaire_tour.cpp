#include "activity/tests/Centre.h"

PAGE_TOUR(Questionnaire) {
    centre::open("Questionnaire");
    walk.picture("questionnaire-first");
    hand::tap("Choice2");
    hand::tap("Btn_Right");
    hand::tap("Choice3");
    walk.picture("questionnaire-middle");
    hand::tap("Btn_Right");
    hand::tap("Choice1");
    walk.picture("questionnaire-last");
    hand::tap("Btn_submit");
    hand::wait(0.6);
    walk.picture("questionnaire-reward");
    centre::closeReward();
    walk.picture("questionnaire-thanks");
    centre::open("Questionnaire");
    hand::tap("Choice1");
    hand::tap("Choice6");
    walk.picture("questionnaire-several");
}
