package jp.co.brindlecap.quorvelline;

import java.io.IOException;
import java.nio.file.Files;
import java.nio.file.Path;
import java.nio.file.StandardCopyOption;
import java.util.ArrayList;
import java.util.List;

/** The platform's store. The player decides how a purchase ends; completed ones wait until the game took them. */
final class Store extends Panel {
    private static final List<String> BUTTONS = List.of("購入", "キャンセル", "失敗");
    /** What the game is told for each button. */
    private static final int[] RESULTS = {-1, 0, 1};
    private static final String PURCHASES = "purchases.txt", ORDERS = "orders.txt";

    /** The receipt is the purchase data, a comma and the store's signature. */
    private record Purchase(String product, String receipt) {}

    private static final Store store = new Store();
    private static List<Purchase> completed;

    private String product;

    static void buy(String product) {
        store.product = product;
        store.show("ストア", product, BUTTONS, false, 0, Place.MIDDLE);
    }

    static int count() {
        return completed().size();
    }

    static String product(int index) {
        return completed().get(index).product;
    }

    static String receipt(int index) {
        return completed().get(index).receipt;
    }

    static void remove(int index) {
        completed().remove(index);
        save();
    }

    @Override
    void pressed(int button, String text) {
        int result = button < 0 ? 0 : RESULTS[button];
        if (result == -1) {
            String order = newOrder();
            completed().add(new Purchase(product, "{\"orderId\":\"" + order + "\",\"productId\":\"" + product
                    + "\"},signature-" + order));
            save();
        }
        CallLocal.StoreCallback(result);
    }

    /** Its last part counts the profile's orders: a seed repeats the first one after each start. */
    private static String newOrder() {
        List<String> orders = read(ORDERS);
        String order = Integer.toHexString(quorvelline.random.nextInt()) + "-" + orders.size();
        orders.add(order);
        write(ORDERS, orders);
        return order;
    }

    /** One line each: product, tab, receipt. */
    private static List<Purchase> completed() {
        if (completed != null)
            return completed;
        completed = new ArrayList<>();
        for (String line : read(PURCHASES)) {
            String[] parts = line.split("\t", 2);
            completed.add(new Purchase(parts[0], parts[1]));
        }
        return completed;
    }

    private static void save() {
        write(PURCHASES, completed.stream().map(purchase -> purchase.product + "\t" + purchase.receipt).toList());
    }

    // ---- The store's files, beside the private directory, where none of the game's clean-ups comes

    private static List<String> read(String name) {
        Path file = quorvelline.privateDirectory.resolveSibling(name);
        try {
            return Files.exists(file) ? Files.readAllLines(file) : new ArrayList<>();
        } catch (IOException error) {
            System.err.println(name + " cannot be read: " + error);
            return new ArrayList<>();
        }
    }

    private static void write(String name, List<String> lines) {
        Path file = quorvelline.privateDirectory.resolveSibling(name), fresh = file.resolveSibling(name + ".new");
        try {
            Files.write(fresh, lines);
            Files.move(fresh, file, StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException error) {
            System.err.println(name + " cannot be kept: " + error);
        }
    }
}
