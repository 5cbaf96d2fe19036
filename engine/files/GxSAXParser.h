#pragma once

#include <string>
#include <string_view>

class GxSAXDelegate {
public:
    virtual ~GxSAXDelegate() = default;

    virtual void startElement(const std::string& name) = 0;
    virtual void endElement(const std::string& name) = 0;
    /// All the text between two tags in one piece, entities decoded. Not called for blanks only.
    virtual void textHandler(const std::string& text) = 0;
};

class GxSAXParser {
public:
    GxSAXParser() = delete;

    /// Whether an element has so many attributes that parsing it would take seconds: the time grows with their square.
    static bool hasOverloadedElement(std::string_view xml);
    /// Walks UTF-8 XML in document order. When it is malformed: false, and the delegate hears nothing.
    static bool parse(std::string_view xml, GxSAXDelegate& delegate);
};
