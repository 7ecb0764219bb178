#include "base/Ids.h"

#include <random>

int getNextID() {
    static int last = 0;
    return ++last;
}

std::string genUUID() {
    std::random_device random;
    std::string id;
    while (id.size() < 32) id += "0123456789abcdef"[random() & 15];
    return id;
}
