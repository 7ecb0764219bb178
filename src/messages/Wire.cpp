#include "messages/Wire.h"

#include <cstdint>

namespace {

constexpr std::size_t kNumber = 4, kHead = 3 * kNumber;

void writeNumber(std::string& out, std::uint32_t number) {
    for (int shift = 24; shift >= 0; shift -= 8) out += static_cast<char>(number >> shift);
}

std::uint32_t readNumber(std::string_view bytes) {
    std::uint32_t number = 0;
    for (char byte : bytes.substr(0, kNumber)) number = number << 8 | static_cast<unsigned char>(byte);
    return number;
}

}  // namespace

std::string wire::pack(int id, int serial, std::string_view text) {
    std::string bytes;
    bytes.reserve(kHead + text.size());
    writeNumber(bytes, static_cast<std::uint32_t>(2 * kNumber + text.size()));
    writeNumber(bytes, static_cast<std::uint32_t>(id));
    writeNumber(bytes, static_cast<std::uint32_t>(serial));
    return bytes.append(text);
}

bool wire::Reader::read(std::string_view bytes, std::vector<Message>& whole) {
    rest_.append(bytes);
    std::string_view rest = rest_;
    while (rest.size() >= kNumber) {
        const std::size_t length = readNumber(rest);
        if (length < 2 * kNumber || length > 2 * kNumber + longest_) return false;
        if (rest.size() < kNumber + length) break;
        whole.push_back({static_cast<int>(readNumber(rest.substr(kNumber))),
                         static_cast<int>(readNumber(rest.substr(2 * kNumber))),
                         std::string(rest.substr(kHead, length - 2 * kNumber))});
        rest.remove_prefix(kNumber + length);
    }
    rest_.erase(0, rest_.size() - rest.size());
    return true;
}
