#include "messages/CliPrompt.h"

#include "base/Files.h"
#include "base/Text.h"
#include "base/Value.h"
#include "messages/ErrCode.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

namespace {

std::vector<std::string> matches(const std::string& text, const char* pattern, int group = 0) {
    const std::regex wanted(pattern);
    std::vector<std::string> found;
    for (std::sregex_iterator match(text.begin(), text.end(), wanted), end; match != end; ++match) {
        found.push_back((*match)[group]);
    }
    return found;
}

/// What is put into a text, number or word. Each language may write a number with as many digits as it wants.
std::vector<std::string> placeholders(const std::string& text) {
    return matches(replaced(text, "%%", ""), "%[-0-9.]*([a-z])", 1);
}

/// Curly quotes and the ellipsis count, too: the game's font makes them as wide as a Chinese character.
bool hasWideLetters(const std::string& text) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t letter = nextCharacter(text, at);
        if ((letter >= 0x2018 && letter <= 0x2026) || letter >= 0x3000) return true;
    }
    return false;
}

}  // namespace

TEST(CliPrompt, KeysAndCodesBecomeTexts) {
    const struct {
        Value asked;
        const char* language;
        std::optional<std::string> text;
    } cases[] = {
        {183, "CN", "战争日志不存在"},
        {"Plus_status_exist", "EN", "You already got this buff!"},
        {"Activity_Activation_code_Err", "TW", "您輸入的邀請碼錯誤"},
        {99999, "CN", "出错了，错误码：99999"},
        {99999, "TW", "出錯了，錯誤碼：99999"},
        {"no_such_key", "CN", std::nullopt},
        {"str_six_equip_need_streng", "TW", "六件裝備全部強化到上限"},
        {"net_time_out", "TW", "伺服器沒有回應，請稍後再試"},
        {Value(), "CN", std::nullopt},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(CliPrompt::tipsString(c.asked, c.language), c.text) << c.asked.json() << " " << c.language;
    }
}

TEST(CliPrompt, EveryPromptReadsInBothLanguages) {
    const std::string json = files::read("res/texts/prompts.json").value_or("");
    std::set<std::string> keys;
    for (const std::string& key : matches(json, "\n  \"([^\"]+)\"", 1)) {
        EXPECT_TRUE(keys.insert(key).second) << key << " stands twice";
        const std::string chinese = CliPrompt::text(key, "CN").value_or("");
        const std::string english = CliPrompt::text(key, "EN").value_or("");
        EXPECT_FALSE(chinese.empty() || english.empty()) << key;
        EXPECT_FALSE(hasWideLetters(english)) << key << ": " << english;
        EXPECT_EQ(placeholders(chinese), placeholders(english)) << key;
    }
    EXPECT_GT(keys.size(), 700u);
}

TEST(CliPrompt, EveryErrorOfTheServerIsToldToThePlayer) {
    const std::map<std::string, int> errors = {
#define ENTRY(name, number) {#name, number},
        GAME_ERRORS(ENTRY)
#undef ENTRY
    };
    for (const auto& [name, code] : errors) {
        EXPECT_EQ(CliPrompt::keyOf(code), name) << code;
        EXPECT_TRUE(CliPrompt::text(name, "CN")) << name;
    }
    const Value codes = *Value::parse(files::read("res/texts/prompt-codes.json").value_or(""));
    EXPECT_EQ(codes.size(), errors.size());
}

TEST(CliPrompt, EveryPromptThatTheCodeAsksForExists) {
    for (const auto& file : std::filesystem::recursive_directory_iterator("src")) {
        const std::string path = file.path().string();
        if (!path.ends_with(".cpp") || path.ends_with("_test.cpp")) continue;
        for (const std::string& key : matches(*files::read(path), "\\bgetTips\\(\"([^\"]+)\"\\s*[,)]", 1)) {
            EXPECT_TRUE(CliPrompt::text(key, "CN")) << path << " asks for " << key;
        }
    }
}

TEST(CliPrompt, TaiwanReadsItsOwnWords) {
    const std::pair<const char*, const char*> cases[] = {
        {"征   途", "征   途"},          // a heading whose blanks part the word
        {"“访客”的钟", "「訪客」的鐘"},  // quotes, and a character that is no name here
        {"点一下关卡里的敌人", "點一下關卡裡的敵人"},
        {"现在去充值，几率更高", "現在去儲值，機率更高"},
        {"每回合中毒35点", "每回合中毒35點"},
        {"Lv.5", "Lv.5"},
    };
    for (const auto& [chinese, text] : cases) EXPECT_EQ(CliPrompt::traditional(chinese), text);
}

TEST(CliPrompt, PaintedCaptionsForTaiwanUseTheWordsOfThePrompts) {
    constexpr const char* kCaption = " : ([^|{\n]+) \\| [^|\n]+ \\| ([^\n]+)";
    int captions = 0;
    for (const auto& file : std::filesystem::recursive_directory_iterator("art")) {
        if (file.path().extension() != ".art") continue;
        const std::string text = *files::read(file.path().string());
        const std::vector<std::string> chinese = matches(text, kCaption, 1), taiwan = matches(text, kCaption, 2);
        for (std::size_t i = 0; i < chinese.size(); ++i, ++captions)
            EXPECT_EQ(taiwan[i], CliPrompt::traditional(chinese[i])) << file.path();
    }
    EXPECT_GT(captions, 0);
}
