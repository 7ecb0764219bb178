#include "db/Cells.h"

#include "base/Text.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

namespace {

constexpr int kDeepest = 100;

class Formula {
public:
    Formula(std::string_view text, const Inputs& inputs) : text_(text), inputs_(inputs) {}

    std::vector<double> results() {
        std::vector<double> all;
        do all.push_back(checked(sum()));
        while (accept(','));
        if (at_ != text_.size()) throw std::runtime_error("\"" + std::string(text_.substr(at_)) + "\" makes no sense");
        return all;
    }

private:
    static double checked(double result) {
        if (!std::isfinite(result)) throw std::runtime_error("its result is no number");
        return result;
    }
    bool accept(std::string_view wanted) {
        while (at_ < text_.size() && text_[at_] == ' ') ++at_;
        if (text_.substr(at_, wanted.size()) != wanted) return false;
        at_ += wanted.size();
        while (at_ < text_.size() && text_[at_] == ' ') ++at_;
        return true;
    }
    bool accept(char wanted) { return accept(std::string_view(&wanted, 1)); }
    void expect(char wanted) {
        if (!accept(wanted)) throw std::runtime_error(std::string("a ") + wanted + " is missing");
    }

    double sum() {
        double result = product();
        for (;;) {
            if (accept('+'))
                result += product();
            else if (accept('-'))
                result -= product();
            else
                return result;
        }
    }
    double product() {
        double result = operand();
        for (;;) {
            if (accept('*')) {
                result *= operand();
            } else if (accept('/')) {
                const double by = operand();
                if (by == 0) throw std::runtime_error("it divides by zero");
                result /= by;
            } else {
                return result;
            }
        }
    }
    double operand() {
        if (accept("math.pow(")) {
            const double base = inBrackets();
            expect(',');
            const double exponent = inBrackets();
            expect(')');
            return std::pow(base, exponent);
        }
        if (accept('(')) {
            const double result = inBrackets();
            expect(')');
            return result;
        }
        const std::size_t from = at_;
        while (at_ < text_.size() &&
               (std::isalnum(static_cast<unsigned char>(text_[at_])) || text_[at_] == '.' || text_[at_] == '_'))
            ++at_;
        std::string_view word = text_.substr(from, at_ - from);
        if (word.empty()) throw std::runtime_error("a number is missing");
        if (auto number = readNumber(word)) return *number;
        auto input = std::ranges::find_if(inputs_, [&](auto& one) { return one.first == word; });
        if (input == inputs_.end()) throw std::runtime_error("nobody knows what " + std::string(word) + " is");
        return input->second;
    }
    double inBrackets() {
        if (++depth_ > kDeepest) throw std::runtime_error("its brackets nest too deep");
        const double result = sum();
        --depth_;
        return result;
    }

    std::string_view text_;
    const Inputs& inputs_;
    std::size_t at_ = 0;
    int depth_ = 0;
};

}  // namespace

ListCell::ListCell(const Value& cell) {
    for (std::string& item : split(cell.text(), ",")) items_.emplace_back(std::move(item));
}

const Value& ListCell::atStep(int step) const {
    return step >= 1 && step <= size() ? items_[static_cast<std::size_t>(step - 1)] : kNothing;
}

const Value& ListCell::afterCount(int count) const {
    return atStep(std::clamp(count, 0, size() - 1) + 1);
}

std::vector<std::pair<double, double>> pairs(const Value& cell) {
    std::vector<std::pair<double, double>> all;
    for (const std::string& pair : split(cell.text(), ";")) {
        const ListCell numbers{Value(pair)};
        if (numbers.size() == 2) all.emplace_back(numbers.atStep(1).number(), numbers.atStep(2).number());
    }
    return all;
}

std::vector<double> evaluate(std::string_view formula, const Inputs& inputs) {
    constexpr std::string_view kReturn = "return ";
    if (formula.substr(0, kReturn.size()) == kReturn) return Formula(formula.substr(kReturn.size()), inputs).results();
    if (auto number = readNumber(formula)) return {*number};
    throw std::runtime_error("it is neither a formula nor a number");
}
