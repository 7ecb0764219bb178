#pragma once

#include <string_view>

/// The name of a class without its namespace: "UIBagController".
template <class T>
constexpr std::string_view typeName() {
    std::string_view text = __PRETTY_FUNCTION__;  // "... [with T = bag::UIBagController; ...]"
    text.remove_prefix(text.find("T = ") + 4);
    text = text.substr(0, text.find_first_of(";]"));
    const std::size_t scope = text.substr(0, text.find('<')).rfind("::");
    return scope == std::string_view::npos ? text : text.substr(scope + 2);
}
