package jp.co.brindlecap.quorvelline;

import java.util.List;

/** The platform's text entry over an edit box of the game. There is one at a time; the game gives each its number. */
final class TextField extends Panel {
    private static final int MODE_NUMBER = 2;

    private static TextField field;

    private final int number, maxLength, mode;

    private TextField(int number, int maxLength, int mode) {
        this.number = number;
        this.maxLength = maxLength;
        this.mode = mode;
    }

    static native void textChanged(int number, String text);

    static native void textDone(int number, String text);

    static void open(int number, String text, int maxLength, int mode, int returnType, int x, int y, int width,
            int height) {
        if (field != null)
            field.hide();
        field = new TextField(number, maxLength, mode);
        field.show("", text, List.of(), true, 0, new Place(x, y, width, height));
    }

    static void close(int number) {
        if (field != null && field.number == number)
            field.hide();
    }

    /** What the phone's keyboard would have let through. */
    private String allowed(String text) {
        String typed = mode == MODE_NUMBER ? text.replaceAll("[^0-9.-]", "") : text;
        if (maxLength == 0 || typed.codePointCount(0, typed.length()) <= maxLength)
            return typed;
        return typed.substring(0, typed.offsetByCodePoints(0, maxLength));
    }

    @Override
    void edited(String text) {
        String kept = allowed(text);
        if (!kept.equals(text))
            setText(kept);
        textChanged(number, kept);
    }

    @Override
    void pressed(int button, String text) {
        textDone(number, allowed(text));
    }
}
