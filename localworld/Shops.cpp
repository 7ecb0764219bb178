#include "localworld/Shops.h"

namespace localworld {

int discounted(int price, int percent, int count) {
    return static_cast<int>(static_cast<long long>(price) * count * (percent / 10) / 10);
}

}  // namespace localworld
