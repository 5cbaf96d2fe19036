package com.tulvex.revhavengearmill.play;

import java.io.IOException;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import javax.xml.parsers.DocumentBuilder;
import javax.xml.parsers.DocumentBuilderFactory;
import javax.xml.parsers.ParserConfigurationException;
import org.w3c.dom.Element;
import org.w3c.dom.Node;
import org.xml.sax.SAXException;
import org.xml.sax.helpers.DefaultHandler;

/** Reads a saved property list with a parser that isn't the game's own. */
final class SaveFile {
    private SaveFile() {}

    // The formatter loses its place at an arrow case.
    // clang-format off
    /**
     * The value under a key such as "coins" or "arraySaved/0/level"; null when there is none. Booleans read 1 and 0,
     * arrays and dictionaries their number of entries.
     */
    static String read(Path file, String key) {
        List<Element> roots = childrenOf(parse(file));
        Element value = roots.isEmpty() ? null : roots.get(0);
        for (String step : key.split("/"))
            value = value == null ? null : entryOf(value, step);
        if (value == null)
            return null;
        return switch (value.getTagName()) {
            case "true" -> "1";
            case "false" -> "0";
            case "array" -> Integer.toString(childrenOf(value).size());
            case "dict" -> Integer.toString(childrenOf(value).size() / 2);
            default -> value.getTextContent();
        };
    }

    private static Element parse(Path file) {
        try {
            DocumentBuilderFactory factory = DocumentBuilderFactory.newInstance();
            factory.setFeature("http://apache.org/xml/features/nonvalidating/load-external-dtd", false);
            DocumentBuilder parser = factory.newDocumentBuilder();
            parser.setErrorHandler(new DefaultHandler());
            return parser.parse(file.toFile()).getDocumentElement();
        } catch (IOException | ParserConfigurationException | SAXException problem) {
            throw new Failure(file.getFileName() + " can't be read: " + problem.getMessage());
        }
    }

    private static Element entryOf(Element container, String step) {
        List<Element> children = childrenOf(container);
        if (container.getTagName().equals("array")) {
            int index = step.matches("[0-9]{1,9}") ? Integer.parseInt(step) : children.size();
            return index < children.size() ? children.get(index) : null;
        }
        for (int i = 0; i + 1 < children.size(); i += 2) {
            if (children.get(i).getTextContent().equals(step))
                return children.get(i + 1);
        }
        return null;
    }

    private static List<Element> childrenOf(Element parent) {
        List<Element> children = new ArrayList<>();
        for (Node node = parent.getFirstChild(); node != null; node = node.getNextSibling()) {
            if (node instanceof Element child)
                children.add(child);
        }
        return children;
    }
}
