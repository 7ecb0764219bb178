#include "effects/MagicCircle.h"

#include "effects/cae.h"
#include "framework/ObjectFactory.h"

std::unique_ptr<Skeleton> newMagicCircle(std::string_view name, int gradeBefore, int gradeAfter) {
    constexpr double kOpens = 17, kChanges = 66, kTurns = 72;  // frames
    auto circle = ObjectFactory::newArmature(name, ObjectFactory::Folder::Common);
    circle->setVisible(false);
    circle->setZ(1);
    auto play = [&circle = *circle](const char* what, int grade, Skeleton::Loop loop) {
        return call([&circle, movement = fmt::format("{}_{}", what, grade), loop] {
            circle.setVisible(true);
            circle.play(movement, loop);
        });
    };
    circle->run(
        sequence({delay(FramesToSecond(kOpens)), play("show", gradeBefore, Skeleton::Loop::Once),
                  delay(FramesToSecond(kChanges - kOpens)), play("color_start", gradeAfter, Skeleton::Loop::Once),
                  delay(FramesToSecond(kTurns - kChanges)), play("color_loop", gradeAfter, Skeleton::Loop::Forever)}));
    return circle;
}
