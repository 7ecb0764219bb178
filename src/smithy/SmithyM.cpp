#include "smithy/SmithyM.h"

namespace {

std::optional<GemPlace> guided;

}  // namespace

void SmithyM::init() {
    guided.reset();
}

const std::optional<GemPlace>& SmithyM::gemPlace() {
    return guided;
}
void SmithyM::setGemPlace(std::optional<GemPlace> place) {
    guided = place;
}
