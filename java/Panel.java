package jp.co.brindlecap.quorvelline;

import java.util.HashMap;
import java.util.List;
import java.util.Map;

/** A box over the game in place of one of the phone's own widgets. GL thread. */
class Panel {
    /** Where on the surface, in pixels with y down. */
    record Place(int x, int y, int width, int height) {
        static final Place MIDDLE = new Place(0, 0, 0, 0);
    }

    private static final Map<Integer, Panel> open = new HashMap<>();
    private static int last;

    private int number;

    /** The player pressed a button, counted from 0; -1 for return, the back key or the time's end. */
    void pressed(int button, String text) {}

    void edited(String text) {}

    void show(String title, String text, List<String> buttons, boolean editable, float seconds, Place place) {
        renew();
        Program.show(number, title, text, String.join("\n", buttons), editable, seconds, place.x, place.y, place.width,
                place.height);
    }

    void showPage(String blocks, Place place) {
        renew();
        Program.showPage(number, blocks, place.x, place.y, place.width, place.height);
    }

    void showBusyWheel() {
        renew();
        Program.showBusyWheel(number);
    }

    private void renew() {
        hide();
        number = ++last;
        open.put(number, this);
    }

    void setText(String text) {
        Program.setText(number, text);
    }

    void hide() {
        if (open.remove(number) != null)
            Program.hide(number);
    }

    boolean isOpen() {
        return open.containsKey(number);
    }

    // From the program:

    static void pressed(int number, int button, String text) {
        Panel panel = open.get(number);
        if (panel == null)
            return;
        panel.hide();
        panel.pressed(button, text);
    }

    static void edited(int number, String text) {
        Panel panel = open.get(number);
        if (panel != null)
            panel.edited(text);
    }
}
