package com.tulvex.revhavengearmill.server;

import static java.nio.charset.StandardCharsets.UTF_8;

import java.io.ByteArrayInputStream;
import java.io.ByteArrayOutputStream;
import java.io.IOException;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.UUID;
import java.util.regex.Matcher;
import java.util.regex.Pattern;
import javax.xml.parsers.DocumentBuilder;
import javax.xml.parsers.DocumentBuilderFactory;
import javax.xml.parsers.ParserConfigurationException;
import javax.xml.transform.TransformerException;
import javax.xml.transform.TransformerFactory;
import javax.xml.transform.dom.DOMSource;
import javax.xml.transform.stream.StreamResult;
import org.json.JSONArray;
import org.json.JSONException;
import org.json.JSONObject;
import org.w3c.dom.Document;
import org.w3c.dom.Element;
import org.w3c.dom.Node;
import org.xml.sax.SAXException;

/**
 * Opponents for who is alone on this server. Each rides the challenger's own race again, on a dinosaur with this share
 * of its power, and the stronger one wins. Their answers join the challenger's message list when he next reads it.
 */
final class HouseRacers {
    static final List<String> NAMES = List.of("Rex Runner", "Dashing Dot", "Fossil Fred");

    private static final Map<String, Double> POWER = Map.of(NAMES.get(0), 1.15, NAMES.get(1), 0.9, NAMES.get(2), 0.7);

    private static final Pattern LIST = Pattern.compile("MB([^/]+)/message/listMessages\\.plist");
    private static final String NO_ENTRIES = "<plist version=\"1.0\"><array/></plist>";

    private final Bucket saves;

    HouseRacers(Bucket saves) {
        this.saves = saves;
    }

    static String idOf(String name) {
        return UUID.nameUUIDFromBytes(name.getBytes(UTF_8)).toString();
    }

    private static String listOf(String id) {
        return "MB" + id + "/message/listMessages.plist";
    }

    /** Call before the object with this key is read. */
    synchronized void answerReaderOf(String key) throws IOException {
        Matcher list = LIST.matcher(key);
        if (!list.matches())
            return;
        for (String name : NAMES) {
            try {
                answer(list.group(1), name);
            } catch (SAXException | JSONException | ParserConfigurationException | TransformerException |
                     RuntimeException | VirtualMachineError unreadable) { // Anybody can write to his list.
                System.err.println("local server: " + name + ": " + unreadable);
            }
        }
    }

    private void answer(String playerId, String name)
        throws IOException, SAXException, JSONException, ParserConfigurationException, TransformerException {
        byte[] inbox = saves.get(listOf(idOf(name)));
        if (inbox == null)
            return;
        Document challenges = parse(inbox);
        List<Element> answered = new ArrayList<>();
        for (Element request : childrenOf(arrayOf(challenges))) {
            Element sender = valueOf(request, "from");
            if (sender != null && valueOf(request, "data") != null && textOf(sender, "id").equals(playerId))
                answered.add(request);
        }
        if (answered.isEmpty())
            return;

        byte[] outbox = saves.get(listOf(playerId));
        Document answers = parse(outbox == null ? NO_ENTRIES.getBytes(UTF_8) : outbox);
        for (Element request : answered) {
            if (new JSONObject(textOf(request, "data")).optString("RT").equals("4"))
                arrayOf(answers).appendChild(answers.importNode(race(request, playerId, name), true));
            request.getParentNode().removeChild(request);
        }
        byte[] unanswered = format(challenges); // Where that fails, each reading would answer anew.
        saves.put(listOf(playerId), format(answers));
        saves.put(listOf(idOf(name)), unanswered);
    }

    /** Turns a copy of the challenge into its result. */
    private static Element race(Element challenge, String playerId, String name) throws JSONException {
        JSONObject data = new JSONObject(textOf(challenge, "data"));
        data.put("RT", "5");
        data.put("p", data.optString("c", "1"));
        data.put("ph", String.valueOf((int)(data.optInt("ch") * POWER.get(name))));
        data.put("round2", data.optJSONArray("round1") == null ? new JSONArray() : data.getJSONArray("round1"));
        data.put("creatorWon", POWER.get(name) < 1 ? "1" : "0");
        data.remove("PlayerID");
        data.remove("ChallengerID");

        Element result = (Element)challenge.cloneNode(true);
        valueOf(result, "data").setTextContent(data.toString());
        valueOf(valueOf(result, "to"), "id").setTextContent(playerId);
        Element sender = valueOf(result, "from");
        valueOf(sender, "id").setTextContent(idOf(name));
        if (valueOf(sender, "name") != null)
            valueOf(sender, "name").setTextContent(name);
        valueOf(result, "key")
            .setTextContent("MB" + playerId + "/message/" + textOf(result, "id") + "_from" + idOf(name) + ".req");
        return result;
    }

    // Property lists

    private static Document parse(byte[] list) throws IOException, SAXException, ParserConfigurationException {
        DocumentBuilderFactory factory = DocumentBuilderFactory.newInstance();
        factory.setFeature("http://apache.org/xml/features/nonvalidating/load-external-dtd", false);
        factory.setExpandEntityReferences(false);
        DocumentBuilder builder = factory.newDocumentBuilder();
        return builder.parse(new ByteArrayInputStream(list));
    }

    private static byte[] format(Document list) throws TransformerException {
        ByteArrayOutputStream bytes = new ByteArrayOutputStream();
        TransformerFactory.newInstance().newTransformer().transform(new DOMSource(list), new StreamResult(bytes));
        return bytes.toByteArray();
    }

    private static Element arrayOf(Document list) {
        return childrenOf(list.getDocumentElement()).get(0);
    }

    private static List<Element> childrenOf(Element parent) {
        List<Element> children = new ArrayList<>();
        for (Node child = parent.getFirstChild(); child != null; child = child.getNextSibling()) {
            if (child instanceof Element)
                children.add((Element)child);
        }
        return children;
    }

    /** Null when the dictionary lacks the key, or is a text. */
    private static Element valueOf(Element dictionary, String key) {
        List<Element> children = childrenOf(dictionary);
        for (int i = 0; i + 1 < children.size(); i += 2) {
            if (children.get(i).getTextContent().equals(key))
                return children.get(i + 1);
        }
        return null;
    }

    private static String textOf(Element dictionary, String key) {
        Element value = valueOf(dictionary, key);
        return value == null ? "" : value.getTextContent();
    }
}
