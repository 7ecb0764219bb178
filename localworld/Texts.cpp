#include "localworld/Texts.h"

#include "base/Text.h"
#include "db/DB.h"
#include "messages/Constants.h"
#include "messages/ErrCode.h"

#include <algorithm>

namespace localworld {

namespace {

constexpr std::size_t kLongestId = 100;  // bytes

/// Says whether a text holds a word that the table `wordfilter` forbids.
bool isForbidden(const std::string& text) {
    const Table& words = DB::getTable("wordfilter");
    return std::ranges::any_of(words,
                               [&](const Value& row) { return text.find(row["words"].text()) != std::string::npos; });
}

}  // namespace

int faultOfName(const std::string& name) {
    if (name.find_first_not_of(' ') == std::string::npos) return errcode::dspname_null;
    if (name.size() > G_DEF::DSPNAME_LEN) return errcode::dspname_too_long;
    return isReadable(name) ? 0 : errcode::dspname_contain_objectionable;
}

int faultOfLine(const std::string& line) {
    if (line.empty()) return errcode::say_null;
    if (line.size() > G_DEF::CHAT_MSG_LEN) return errcode::say_too_long;
    return isForbidden(line) ? errcode::sensitive_words_err : 0;
}

bool isId(const std::string& text) {
    return text.size() <= kLongestId && isReadable(text);
}

}  // namespace localworld
