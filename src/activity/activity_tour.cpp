#include "activity/tests/Centre.h"

WALK(activity) {
    centre::tourAll(*this);
}
