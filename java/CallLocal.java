package jp.co.brindlecap.quorvelline;

import java.io.IOException;
import java.net.URLDecoder;
import java.net.URLEncoder;
import java.nio.charset.StandardCharsets;
import java.nio.file.Files;
import java.nio.file.Path;
import java.security.GeneralSecurityException;
import java.security.MessageDigest;
import java.util.Arrays;
import java.util.Comparator;
import java.util.HexFormat;
import java.util.UUID;
import java.util.stream.Stream;
import javax.crypto.Cipher;
import javax.crypto.spec.IvParameterSpec;
import javax.crypto.spec.SecretKeySpec;

/** Everything that the game asks of the phone, by name. */
final class CallLocal {
    private static final int CRYPT_ENCRYPT = 0;
    private static final Panel busySign = new Panel();

    private static String digest = "";

    private CallLocal() {}

    static native String GetUserId();

    static native void StoreCallback(int result);

    static native void SocketIOonOpen();

    static native void SocketIOonMessage(String text);

    static native void SocketIOonEventMessage(String event, String data);

    static native void SocketIOonClose();

    static native void SocketIOonError();

    static native void didUpdateToLocation();

    static native void didFailWithError();

    // ---- The device

    static String generateUUID() {
        long high = quorvelline.random.nextLong() & ~0xF000L | 0x4000L;
        long low = quorvelline.random.nextLong() >>> 2 | 1L << 63;
        return new UUID(high, low).toString();
    }

    static String getVersionString() {
        return "1.0.0";
    }

    static String getOSVersionString() {
        return System.getProperty("os.name") + " " + System.getProperty("os.version");
    }

    static String getDeviceString() {
        return "Desktop";
    }

    static String getDeviceId() {
        return "desktop";
    }

    static String getMacAddress() {
        return "02:00:00:00:00:00"; // what phones answer to apps
    }

    static String getSensor() {
        return "";
    }

    static String getFingerprint() {
        return "desktop/" + System.getProperty("os.arch");
    }

    static String getUseragent() {
        return "quorvelline/" + getVersionString();
    }

    static void setKeepScreenFlag(boolean keep) {
        Program.keepScreenOn(keep);
    }

    // ---- Bytes and texts

    static String procMD5(String file) throws IOException, GeneralSecurityException {
        return Files.isRegularFile(Path.of(file)) ? hexDigest(Files.readAllBytes(Path.of(file))) : null;
    }

    static void procMD5(byte[] bytes, int length) throws GeneralSecurityException {
        digest = hexDigest(Arrays.copyOf(bytes, length));
    }

    static String getMD5() {
        return digest;
    }

    private static String hexDigest(byte[] bytes) throws GeneralSecurityException {
        return HexFormat.of().formatHex(MessageDigest.getInstance("MD5").digest(bytes));
    }

    static byte[] crypt(int mode, byte[] data, String key, String vector) {
        try {
            Cipher cipher = Cipher.getInstance("AES/CBC/PKCS5Padding");
            cipher.init(mode == CRYPT_ENCRYPT ? Cipher.ENCRYPT_MODE : Cipher.DECRYPT_MODE,
                    new SecretKeySpec(key.getBytes(StandardCharsets.US_ASCII), "AES"),
                    new IvParameterSpec(vector.getBytes(StandardCharsets.US_ASCII)));
            return cipher.doFinal(data);
        } catch (GeneralSecurityException | IllegalArgumentException error) {
            return null;
        }
    }

    static String urlEncode(String text) {
        return URLEncoder.encode(text, StandardCharsets.UTF_8);
    }

    static String urlDecode(String text) {
        return URLDecoder.decode(text, StandardCharsets.UTF_8);
    }

    // ---- Downloaded files

    static void deleteFiles() throws IOException {
        deleteDir(quorvelline.privateDirectory.resolve("data").toString());
    }

    static void deleteDivision() throws IOException {
        deleteDir(quorvelline.privateDirectory.resolve("division").toString());
    }

    /** Only folders below the private directory go, also when links lead elsewhere. */
    static void deleteDir(String folder) throws IOException {
        if (!Files.isDirectory(Path.of(folder)))
            return;
        Path real = Path.of(folder).toRealPath();
        Path root = quorvelline.privateDirectory.toRealPath();
        if (!real.startsWith(root) || real.equals(root))
            throw new IOException("not below the private directory");
        try (Stream<Path> inside = Files.walk(real)) {
            for (Path path : inside.sorted(Comparator.reverseOrder()).toList())
                Files.delete(path);
        }
    }

    // ---- Pages, browser, mail, share, busy sign, movie

    static boolean isWebViewNative() {
        return true;
    }

    static void showWebView(int x, int y, int width, int height) {
        WebPage.showAt(x, y, width, height);
    }

    static void updateURL(String address, int x, int y, int width, int height) {
        WebPage.showAt(x, y, width, height);
        WebPage.load(address);
    }

    static void updateURL(String address) {
        WebPage.load(address);
    }

    static void loadHTMLString(String html, String address) {
        WebPage.showHtml(html, address);
    }

    static void setVisibleWebView(boolean visible) {
        WebPage.setVisible(visible);
    }

    static void removeWebView() {
        WebPage.remove();
    }

    static void launchUrl(String address) {
        System.out.println("browser " + address);
    }

    static boolean urlScheme(String scheme, String text) {
        System.out.println("share " + scheme + " " + text);
        return true;
    }

    static void launchMailer(String address, String subject, String text) {
        System.out.println("mail to " + address + ": " + subject + "\n" + text);
    }

    static void mailOpen(String addressee, long listener) {
        MyEditBoxDialog.open(addressee, listener);
    }

    static void startAnimating() {
        if (!busySign.isOpen())
            busySign.showBusyWheel();
    }

    static void stopAnimating() {
        busySign.hide();
    }

    static void openMoviePlayer(String file, String music) {
        MyMoviePlayer.play(file, music);
    }

    static boolean closeMoviePlayer() {
        return MyMoviePlayer.close();
    }

    /** After the app was away. Here a movie goes on by itself. */
    static void restartMoviePlayer() {}

    // ---- The store

    static void purchaseItem(String product, String payload) {
        Store.buy(product);
    }

    /** Owned purchases are in the queue from the start. */
    static void queryInventoryAsync() {}

    static int getNotificationCount() {
        return Store.count();
    }

    static String getNotification(int index) {
        return Store.product(index);
    }

    static String getTransactionNotification(int index) {
        return Store.receipt(index);
    }

    static void removeNotification(int index) {
        Store.remove(index);
    }

    // ---- Event socket and location: there are none here, and the game is told so

    static void SocketIOConnect(String host, String parameters) {
        GameView.queueEvent(CallLocal::SocketIOonError);
    }

    static void SocketIOClose() {}

    static boolean SocketIOsend(String text) {
        return false;
    }

    static boolean SocketIOemit(String event, String data) {
        return false;
    }

    static boolean isEnabledGPSService() {
        return false;
    }

    static boolean isAuthorizedGPSService() {
        return false;
    }

    static void openGPSService() {
        GameView.queueEvent(CallLocal::didFailWithError);
    }

    static void closeGPSService() {}

    static double getGPSLatitude() {
        return 0;
    }

    static double getGPSLongitude() {
        return 0;
    }

    static double getGPSAltitude() {
        return 0;
    }

    static double getGPSSpeed() {
        return 0;
    }

    static float getAccuracy() {
        return 0;
    }

    static float getGPSBearing() {
        return 0;
    }

    static long getGPSTime() {
        return 0;
    }
}
