/*
 * Turns an XML document into calls on a delegate, once the whole text has been parsed without an
 * error. A scan for elements with very many attributes runs first, since it has to forestall the
 * parser's cost. The visitor gathers text nodes and hands them over at the next tag, so texts and
 * tags arrive in document order.
 */
#include "files/GxSAXParser.h"

#include "base/GxLog.h"

#include <tinyxml2.h>

namespace {

constexpr std::string_view kBlanks = " \t\n\v\f\r";

class DelegateVisitor : public tinyxml2::XMLVisitor {
public:
    explicit DelegateVisitor(GxSAXDelegate& delegate) : delegate_(delegate) {}

    bool VisitEnter(const tinyxml2::XMLElement& element, const tinyxml2::XMLAttribute*) override {
        deliverText();
        delegate_.startElement(element.Name());
        return true;
    }

    bool VisitExit(const tinyxml2::XMLElement& element) override {
        deliverText();
        delegate_.endElement(element.Name());
        return true;
    }

    // Comments and CDATA sections cut one text into several nodes.
    bool Visit(const tinyxml2::XMLText& text) override {
        text_ += text.Value();
        return true;
    }

private:
    void deliverText() {
        if (!text_.empty())
            delegate_.textHandler(text_);
        text_.clear();
    }

    GxSAXDelegate& delegate_;
    std::string text_;
};

/// From the "=" of one attribute to that of the next one in its element, or `npos`.
std::size_t nextAttribute(std::string_view xml, std::size_t equals) {
    const std::size_t quote = xml.find_first_not_of(kBlanks, equals + 1);
    if (quote == xml.npos || (xml[quote] != '"' && xml[quote] != '\''))
        return xml.npos;
    // Searches from the closing quote, so an "=" inside the value isn't taken for an attribute. In
    // a="1" b="2" this leads from position 1 to 7. Without a closing quote, both searches give
    // `npos`.
    const std::size_t next = xml.find_first_of("=<>", xml.find(xml[quote], quote + 1));
    return next != xml.npos && xml[next] == '=' ? next : xml.npos;
}

} // namespace

bool GxSAXParser::hasOverloadedElement(std::string_view xml) {
    constexpr int kMostAttributes = 256;
    // Any "=" may be the first attribute's; most files have hardly any.
    for (std::size_t first = xml.find('='); first != xml.npos; first = xml.find('=', first + 1)) {
        int attributes = 0;
        for (std::size_t at = first; (at = nextAttribute(xml, at)) != xml.npos;) {
            // Counts the attributes after the first, so 257 in one element are refused and 256
            // pass.
            if (++attributes == kMostAttributes)
                return true;
        }
    }
    return false;
}

bool GxSAXParser::parse(std::string_view xml, GxSAXDelegate& delegate) {
    if (hasOverloadedElement(xml)) {
        gxLogError("Cannot parse XML: an element has too many attributes");
        return false;
    }
    tinyxml2::XMLDocument document;
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
        gxLogError("Cannot parse XML: %s in line %d", document.ErrorName(), document.ErrorLineNum());
        return false;
    }
    DelegateVisitor visitor(delegate);
    // The visitor answers true throughout, so this is true as well.
    return document.Accept(&visitor);
}
