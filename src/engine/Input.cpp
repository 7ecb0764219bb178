#include "engine/Core.h"
#include "engine/Stage.h"
#include "engine/Touch.h"
#include "engine/Window.h"

#include <SDL.h>

namespace {

/// What lies beside the picture, under the black bars of a window of another shape, can't be touched.
void begin(Vec2 at, int finger) {
    if (stage::visibleArea().contains(at)) touches::begin(at, finger);
}

void hear(const SDL_Event& event) {
    constexpr int kMouse = 0;
    auto finger = [&event] { return 1 + static_cast<int>(event.tfinger.fingerId % 1000); };
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                begin(window::mousePoint(event.button.x, event.button.y), kMouse);
            return;
        case SDL_MOUSEMOTION:
            return touches::move(window::mousePoint(event.motion.x, event.motion.y), kMouse);
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches::end(window::mousePoint(event.button.x, event.button.y), kMouse);
            return;
        case SDL_FINGERDOWN:
            return begin(window::worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_FINGERMOTION:
            return touches::move(window::worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_FINGERUP:
            return touches::end(window::worldPoint(event.tfinger.x, event.tfinger.y), finger());
        case SDL_QUIT:
            return stage::quit();
        case SDL_APP_DIDENTERBACKGROUND:
            return stage::setInBackground(true);
        case SDL_APP_WILLENTERFOREGROUND:
            return stage::setInBackground(false);
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) stage::setInBackground(true);
            if (event.window.event == SDL_WINDOWEVENT_RESTORED) stage::setInBackground(false);
            return;
        default:
            return;
    }
}

}  // namespace

void core::hearInput() {
    SDL_Event event;
    while (stage::isOpen() && SDL_PollEvent(&event)) {
        stage::guard([&] { hear(event); });
        stage::guard([&] { events().call(event); });
    }
}

Listeners<const SDL_Event&>& core::events() {
    static auto* one = new Listeners<const SDL_Event&>();
    return *one;
}
