#include "files/GxSAXParser.h"

#include "base/GxLog.h"

#include <tinyxml2.h>

namespace {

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

} // namespace

bool GxSAXParser::parse(std::string_view xml, GxSAXDelegate& delegate) {
    tinyxml2::XMLDocument document;
    if (document.Parse(xml.data(), xml.size()) != tinyxml2::XML_SUCCESS) {
        gxLogError("Cannot parse XML: %s in line %d", document.ErrorName(), document.ErrorLineNum());
        return false;
    }
    DelegateVisitor visitor(delegate);
    return document.Accept(&visitor);
}
