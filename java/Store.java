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
            String order = Integer.toHexString(quorvelline.random.nextInt());
            completed().add(new Purchase(product, "{\"orderId\":\"" + order + "\",\"productId\":\"" + product
                    + "\"},signature-" + order));
            save();
        }
        CallLocal.StoreCallback(result);
    }

    /** Beside the private directory, where none of the game's clean-ups comes. */
    private static Path file() {
        return quorvelline.privateDirectory.resolveSibling("purchases.txt");
    }

    /** One line each: product, tab, receipt. */
    private static List<Purchase> completed() {
        if (completed != null)
            return completed;
        completed = new ArrayList<>();
        try {
            for (String line : Files.exists(file()) ? Files.readAllLines(file()) : List.<String>of()) {
                String[] parts = line.split("\t", 2);
                completed.add(new Purchase(parts[0], parts[1]));
            }
        } catch (IOException error) {
            System.err.println("the purchases cannot be read: " + error);
        }
        return completed;
    }

    private static void save() {
        Path fresh = file().resolveSibling("purchases.new");
        try {
            Files.write(fresh, completed.stream().map(purchase -> purchase.product + "\t" + purchase.receipt).toList());
            Files.move(fresh, file(), StandardCopyOption.ATOMIC_MOVE);
        } catch (IOException error) {
            System.err.println("the purchases cannot be kept: " + error);
        }
    }
}
