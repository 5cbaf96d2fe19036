/*
 * Holds two separate text layouts for nested containers. gxPrettyPrint sends an object through
 * GxPrivatePrettyPrinter, which appends to one string and puts texts in quotes. RHDict and RHArray
 * instead collect a piece of text per element, nested blocks included, and join them in printBlock
 * without quotes. The two layouts share getIndentSize.
 */
#include "ext/GxPrettyPrint.h"

#include "ext/RHArray.h"

#include <typeinfo>

namespace {

// Collects one text in result_, with indent_ as the current depth in spaces. Containers lead back
// to print for their elements. Each text needs a fresh printer, as result_ isn't cleared.
class GxPrivatePrettyPrinter {
public:
    void print(const GxObject& object) {
        if (const auto* dictionary = dynamic_cast<const GxDictionary*>(&object))
            printDic(*dictionary);
        else if (const auto* array = dynamic_cast<const GxArray*>(&object))
            printArray(*array);
        else if (const auto* text = dynamic_cast<const GxString*>(&object))
            printString(text->getText());
        else
            result_.append("<<GxObject: '").append(typeid(object).name()).append("'>>");
    }

    GxString* result() const { return GxString::create(result_); }

private:
    static constexpr int kIndent = 4;

    void printDic(const GxDictionary& dictionary) {
        printItems('{', dictionary, '}', [this](const GxDictionary::Entry& entry) {
            printString(entry.key);
            result_ += ": ";
            print(*entry.object);
        });
    }

    void printArray(const GxArray& array) {
        printItems('(', array, ')', [this](const GxObject* element) { print(*element); });
    }

    void printString(const std::string& text) { result_ += '\'' + text + '\''; }

    template <class Container, class PrintItem>
    void printItems(char open, const Container& items, char close, PrintItem printItem) {
        result_ += open;
        indent_ += kIndent;
        const char* separator = "";
        for (const auto& item : items) {
            // The exchange gives an empty separator before the first item and ", " before each
            // later one, so no comma follows the last.
            result_ += std::exchange(separator, ", ");
            newline();
            printItem(item);
        }
        // The indent goes back before the line break, so the closing bracket lines up with the
        // line that opened it.
        indent_ -= kIndent;
        newline();
        result_ += close;
    }

    void newline() { result_ += '\n' + getIndentSize(indent_); }

    std::string result_;
    int indent_ = 0;
};

// The indent doubles with each level: a dictionary printed with 0 and 4 prints its nested ones
// with 4 and 8, then 8 and 16. Null, or a value that is neither container nor text, gives an empty
// text.
std::string printNested(GxObject* value, int indent) {
    if (auto* dictionary = dynamic_cast<GxDictionary*>(value))
        return RHDict(dictionary).prettyPrint(indent, 2 * indent);
    if (auto* array = dynamic_cast<GxArray*>(value))
        return RHArray(array).prettyPrint(indent, 2 * indent);
    const auto* text = dynamic_cast<GxString*>(value);
    return text ? text->getText() : std::string();
}

std::string printBlock(char open, const std::vector<std::string>& lines, char close, int outer, int inner) {
    std::string block = '\n' + getIndentSize(outer) + open + '\n';
    // Addresses are compared, not texts, so a line that equals the last one still gets its comma.
    for (const std::string& line : lines)
        block += getIndentSize(inner) + line + (&line == &lines.back() ? "\n" : ",\n");
    return block + getIndentSize(outer) + close;
}

} // namespace

const char* gxPrettyPrint(const GxObject* object) {
    if (!object)
        return "NULL";
    GxPrivatePrettyPrinter printer;
    printer.print(*object);
    return printer.result()->getCString();
}

std::string getIndentSize(int count) {
    // A negative count would turn into a huge length for std::string, hence the 0.
    return std::string(count > 0 ? count : 0, ' ');
}

std::string RHDict::prettyPrint(int outer, int inner) const {
    std::vector<std::string> lines;
    for (const std::string& key : getAllKeys())
        lines.push_back(key + " : " + printNested(getObject(key), inner));
    return printBlock('{', lines, '}', outer, inner);
}

std::string RHArray::prettyPrint(int outer, int inner) const {
    std::vector<std::string> lines;
    for (int index = 0; index < count(); ++index)
        lines.push_back(printNested(getObjectAt(index), inner));
    return printBlock('[', lines, ']', outer, inner);
}
