/*
 * Computes whole-number expressions for the script lines. evaluate runs an ExpressionReader over
 * the text, which reads operands, calls itself for parentheses and leaves the arithmetic to
 * combine. All operations rank the same, so "2+3*4" gives 20.
 */
#include "events/PelloController.h"

#include <algorithm>
#include <cstdint>

namespace {

// Bounds the recursion, so that a long row of opening parentheses can't exhaust the stack.
constexpr int kDeepestNesting = 100;

bool isDigit(char character) {
    return character >= '0' && character <= '9';
}

class ExpressionReader {
public:
    // Keeps a pointer into the text, which must outlive the reader.
    explicit ExpressionReader(const std::string& text) : next_(text.c_str()) {}

    /// Stops in front of the character that ends it.
    bool readExpression(int& value, char end, int depth) {
        if (!readOperand(value, depth))
            return false;
        while (PelloController::isOperation(peek())) {
            const char operation = *next_++;
            int operand = 0;
            if (!readOperand(operand, depth))
                return false;
            value = PelloController::combine(value, operation, operand);
        }
        // Anything left over makes the expression malformed, though value keeps the result so far.
        return peek() == end;
    }

private:
    bool readOperand(int& value, int depth) {
        if (peek() == '(') {
            ++next_;
            if (depth == kDeepestNesting || !readExpression(value, ')', depth + 1))
                return false;
            ++next_;
            return true;
        }
        // There is no sign before a number: "-5" fails, while "5 - 3" works.
        if (!isDigit(*next_))
            return false;
        // Unsigned, because too many digits then wrap instead of overflowing a signed int:
        // 4294967297 becomes 1.
        std::uint32_t number = 0;
        while (isDigit(*next_))
            number = number * 10 + static_cast<std::uint32_t>(*next_++ - '0');
        value = static_cast<int>(number);
        return true;
    }

    char peek() {
        while (*next_ == ' ')
            ++next_;
        return *next_;
    }

    const char* next_;
};

} // namespace

bool PelloController::is_number(const std::string& text) {
    return !text.empty() && std::all_of(text.begin(), text.end(), isDigit);
}

bool PelloController::evaluate(const std::string& text, int& value) {
    return ExpressionReader(text).readExpression(value, '\0', 0);
}

bool PelloController::isOperation(char character) {
    return character == '+' || character == '-' || character == '*' || character == '/';
}

int PelloController::combine(int left, char operation, int right) {
    // With 64 bits the operation itself can't overflow, not even the smallest int divided by -1.
    const std::int64_t wide = left;
    switch (operation) {
    case '+':
        return static_cast<int>(wide + right);
    case '-':
        return static_cast<int>(wide - right);
    case '*':
        return static_cast<int>(wide * right);
    default:
        return right == 0 ? left : static_cast<int>(wide / right);
    }
}
