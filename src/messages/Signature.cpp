#include "messages/Signature.h"

#include "base/Digest.h"

std::string signature(const std::vector<std::pair<std::string_view, Value>>& fields, std::string_view appKey) {
    std::string text;
    for (const auto& [name, value] : fields) text.append(name).append(value.text());
    return digest::md5(text.append("appKey").append(appKey));
}
