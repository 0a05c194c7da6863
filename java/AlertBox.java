package jp.co.brindlecap.quorvelline;

import java.util.ArrayDeque;
import java.util.List;
import java.util.Queue;

/** Messages to the player, one after the other. */
final class AlertBox extends Panel {
    private static final int MOST_WAITING = 10;

    private record Message(String text, String title) {}

    private static final Queue<Message> waiting = new ArrayDeque<>();
    private static final AlertBox box = new AlertBox();

    static void show(String text, String title) {
        if (waiting.size() < MOST_WAITING)
            waiting.add(new Message(text, title));
        showNext();
    }

    private static void showNext() {
        if (box.isOpen() || waiting.isEmpty())
            return;
        Message message = waiting.remove();
        box.show(message.title, message.text, List.of("OK"), false, 0, Place.MIDDLE);
    }

    @Override
    void pressed(int button, String text) {
        showNext();
    }
}
