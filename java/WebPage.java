package jp.co.brindlecap.quorvelline;

import java.io.IOException;
import java.net.URI;
import java.net.http.HttpClient;
import java.net.http.HttpRequest;
import java.net.http.HttpResponse;
import java.nio.charset.StandardCharsets;
import java.util.List;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** The web view over the game. Here a page is its title, its address and its text. */
final class WebPage extends Panel {
    private static final Pattern TITLE = Pattern.compile("(?is)<title>(.*?)</title>");
    private static final Pattern UNSEEN = Pattern.compile("(?is)<(head|script|style)\\b.*?</\\1>");
    private static final Pattern LINE_END = Pattern.compile("(?i)<br\\s*/?>|</(p|div|h\\d|li|tr)>");
    private static final Pattern TAG = Pattern.compile("(?s)<[^>]*>");
    private static final Pattern BLANKS = Pattern.compile("\\s*\n\\s*");

    private static final WebPage page = new WebPage();

    private Place place = Place.MIDDLE;
    private String address = "", title = "", text = "";
    private boolean visible;

    static void showAt(int x, int y, int width, int height) {
        page.place = new Place(x, y, width, height);
        setVisible(true);
    }

    static void setVisible(boolean visible) {
        page.visible = visible;
        page.refresh();
    }

    static void remove() {
        page.address = page.title = page.text = "";
        setVisible(false);
    }

    static void showHtml(String html, String address) {
        Matcher title = TITLE.matcher(html);
        page.address = address;
        page.title = title.find() ? title.group(1).strip() : "";
        page.text = textOf(html);
        page.refresh();
    }

    static void load(String address) {
        page.address = address;
        page.title = page.text = "";
        page.refresh();
        long work = Program.workBegins();
        Thread loader = new Thread(() -> {
            String html = read(address);
            GameView.queueEvent(() -> {
                if (address.equals(page.address))
                    showHtml(html, address);
            });
            Program.workEnds(work);
        });
        loader.setDaemon(true);
        loader.start();
    }

    private static String read(String address) {
        try {
            HttpRequest request = HttpRequest.newBuilder(URI.create(address)).build();
            HttpResponse<String> response = HttpClient.newBuilder().followRedirects(HttpClient.Redirect.NORMAL).build()
                    .send(request, HttpResponse.BodyHandlers.ofString(StandardCharsets.UTF_8));
            return response.statusCode() == 200 ? response.body() : "ページを開けません (" + response.statusCode() + ")";
        } catch (IOException | InterruptedException | IllegalArgumentException error) {
            return "ページを開けません";
        }
    }

    private static String textOf(String html) {
        String text = UNSEEN.matcher(html).replaceAll("").replaceAll("\\s+", " ");
        text = TAG.matcher(LINE_END.matcher(text).replaceAll("\n")).replaceAll("");
        text = text.replace("&nbsp;", " ").replace("&lt;", "<").replace("&gt;", ">").replace("&quot;", "\"")
                .replace("&amp;", "&");
        return BLANKS.matcher(text).replaceAll("\n").strip();
    }

    // Nobody cares where the app keeps its own pages.
    private void refresh() {
        String source = address.startsWith("file:") ? "" : address + "\n\n";
        if (visible)
            show(title, source + text, List.of(), false, 0, place);
        else
            hide();
    }
}
