package com.tulvex.revhavengearmill;

import static java.nio.charset.StandardCharsets.UTF_8;

import com.tulvex.revhavengearmill.device.Commands;
import com.tulvex.revhavengearmill.device.Device;
import com.tulvex.revhavengearmill.device.DeviceFiles;
import com.tulvex.revhavengearmill.device.Journal;
import com.tulvex.revhavengearmill.device.Secrets;
import com.tulvex.revhavengearmill.device.UiThread;
import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.util.ArrayList;
import java.util.List;
import java.util.Map;
import java.util.UUID;
import java.util.stream.IntStream;
import java.util.stream.Stream;
import org.json.JSONException;
import org.json.JSONObject;

/** The device's store. Every purchase is paid at once, with no real money, and stays open until it is finished. */
public final class jniQV {
    private static final int[] PACK_DOLLARS = {3, 5, 10, 20, 50, 100};
    private static final int[] OFFER_DOLLARS = {1, 2, 5, 10, 20, 50, 100, 3, 7, 30, 70};

    /** The receipts of the open purchases, oldest first. */
    private static final List<String> OPEN = new ArrayList<>();
    private static Path openFile;
    private static volatile boolean cancelsNext;

    long m_addr;

    /** The open purchases outlive the game and its saves: they lie beside its folder. */
    static synchronized void keepBeside(Path documents) {
        openFile = documents.resolveSibling(documents.getFileName() + ".purchases");
        try {
            if (Files.exists(openFile))
                Files.readAllLines(openFile).stream().filter(line -> !orderOf(line).isEmpty()).forEach(OPEN::add);
        } catch (IOException problem) {
            System.err.println("The open purchases can't be read: " + problem);
        }
    }

    /** The store knows its items also without a network. */
    public static void getItemsJNI(long handle) {
        Stream<JSONObject> packs =
            IntStream.range(0, PACK_DOLLARS.length).mapToObj(i -> item("dinocashpack" + (i + 1), PACK_DOLLARS[i]));
        Stream<JSONObject> offers =
            IntStream.range(0, OFFER_DOLLARS.length).mapToObj(i -> item("dinospecialoffer" + i, OFFER_DOLLARS[i]));
        Object[] items = Stream.concat(packs, offers).toArray();
        UiThread.post(() -> onCompleteGetItemsJNI(handle, items));
    }

    public static synchronized void createTransactionJNI(Object item, int quantity, String payload, long handle) {
        String productId = ((JSONObject)item).optString("productId");
        Journal.record("jniQV.createTransaction", productId, quantity);
        String order = UUID.randomUUID().toString();
        String receipt = new JSONObject(Map.of("orderId", order, "productId", productId)).toString();
        if (Device.isConnected() && !cancelsNext && charge(receipt))
            UiThread.post(() -> onCompleteCreateTransactionJNI(true, order, receipt, signatureOf(receipt), handle));
        else
            UiThread.post(() -> onCompleteCreateTransactionJNI(false, "", "", "", handle));
        cancelsNext = false;
    }

    public static synchronized void finishTransactionJNI(String receipt) {
        Journal.record("jniQV.finishTransaction", fieldOf(receipt, "productId"));
        OPEN.remove(receipt);
        writeDown();
    }

    /** Without an open purchase there is no answer. */
    public static synchronized void retrieveUncompletedPurchasesJNI(long handle) {
        if (OPEN.isEmpty())
            return;
        String receipt = OPEN.get(0);
        UiThread.post(() -> onRetrieveUncompletedPurchasesJNI(orderOf(receipt), receipt, signatureOf(receipt), handle));
    }

    /** `cancelPayment`: the player gives the next one up. `refundPayments`: the store takes back all open purchases. */
    static void addCommands(Commands commands) {
        commands.add("cancelPayment", arguments -> cancelsNext = true);
        commands.add("refundPayments", arguments -> refund());
    }

    private static synchronized void refund() {
        OPEN.clear();
        writeDown();
    }

    private static JSONObject item(String productId, int dollars) {
        return new JSONObject(Map.of("productId", productId, "title", productId, "description", "For Dino Works",
                                     "price", "$" + (dollars - 1) + ".99", "price_amount_micros",
                                     dollars * 1_000_000L - 10_000, "price_currency_code", "USD"));
    }

    /** What can't be written down isn't sold. */
    private static boolean charge(String receipt) {
        OPEN.add(receipt);
        if (writeDown())
            return true;
        OPEN.remove(receipt);
        return false;
    }

    private static boolean writeDown() {
        try {
            if (openFile != null)
                DeviceFiles.replace(openFile, String.join("\n", OPEN).getBytes(UTF_8));
            return true;
        } catch (IOException problem) {
            System.err.println("The open purchases can't be written: " + problem);
            return false;
        }
    }

    /** The local server shares the key. Without it no backend believes this store. */
    private static String signatureOf(String receipt) {
        String key = GameSurface.getSetting("store_receipt_key", "");
        return key.isEmpty() ? "" : Secrets.sign(key, receipt);
    }

    private static String orderOf(String receipt) {
        return fieldOf(receipt, "orderId");
    }

    private static String fieldOf(String receipt, String name) {
        try {
            return new JSONObject(receipt).optString(name);
        } catch (JSONException damaged) {
            return "";
        }
    }

    static native void onCompleteInitialiseJNI(long handle);

    static native void onRemoteNotificationReceivedJNI(String message, String extras, long handle);

    private static native void onCompleteGetItemsJNI(long handle, Object[] items);

    private static native void onCompleteCreateTransactionJNI(boolean success, String transactionId, String receipt,
                                                              String signature, long handle);

    private static native void onRetrieveUncompletedPurchasesJNI(String transactionId, String receipt, String signature,
                                                                 long handle);
}
