package jp.co.brindlecap.quorvelline;

import java.io.IOException;
import java.net.URI;
import java.net.http.HttpClient;
import java.net.http.HttpRequest;
import java.net.http.HttpResponse;
import java.nio.charset.StandardCharsets;
import java.util.Locale;
import java.util.Map;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** The web view over the game. Here a page is its headings, paragraphs and lists. */
final class WebPage extends Panel {
    private static final Pattern UNSEEN = Pattern.compile("(?is)<(head|script|style)\\b.*?</\\1>|<!--.*?-->");
    private static final Pattern BLOCK_EDGE = Pattern.compile("(?i)<(/?(?:h\\d|p|div|li|dt|dd|tr|br))\\b[^>]*>");
    private static final Pattern TAG = Pattern.compile("(?s)<[^>]*>");

    /** The kinds of blocks that the program draws, by the tags that open them. */
    private static final Map<String, Character> KINDS = Map.of("h1", '1', "h2", '2', "h3", 't', "dt", 't', "li", '*');
    private static final char PARAGRAPH = 'p';

    private static final WebPage page = new WebPage();

    private Place place = Place.MIDDLE;
    private String address = "", blocks = "";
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
        page.address = page.blocks = "";
        setVisible(false);
    }

    static void showHtml(String html, String address) {
        page.address = address;
        page.blocks = blocksOf(html);
        page.refresh();
    }

    static void load(String address) {
        page.address = address;
        page.blocks = "";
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

    private static String blocksOf(String html) {
        String body = UNSEEN.matcher(html).replaceAll("");
        StringBuilder blocks = new StringBuilder();
        Matcher edge = BLOCK_EDGE.matcher(body);
        char kind = PARAGRAPH;
        int begin = 0;
        while (edge.find()) {
            addBlock(blocks, kind, body.substring(begin, edge.start()));
            kind = KINDS.getOrDefault(edge.group(1).toLowerCase(Locale.ROOT), PARAGRAPH);
            begin = edge.end();
        }
        addBlock(blocks, kind, body.substring(begin));
        return blocks.toString();
    }

    private static void addBlock(StringBuilder blocks, char kind, String html) {
        String text = TAG.matcher(html).replaceAll("").replaceAll("\\s+", " ").strip();
        text = text.replace("&nbsp;", " ").replace("&lt;", "<").replace("&gt;", ">").replace("&quot;", "\"")
                .replace("&amp;", "&");
        if (!text.isEmpty())
            blocks.append(kind).append(text).append('\n');
    }

    private void refresh() {
        if (visible)
            showPage(blocks, place);
        else
            hide();
    }
}
