#include "effects/CAObMovePos.h"

#include "effects/WhiteShape.h"

void CAObMovePos::onAwake() {
    for (const Flight& flight : flights_)
        addWhiteShape(root(), "comm_stars", flight.startPos)
            .run(sequence({moveTo(seconds_, flight.endPos), removeSelf()}));
}
