package jp.co.brindlecap.quorvelline;

/** What the program around the game does for the activity: boxes over the picture, and the screen saver. */
final class Program {
    private Program() {}

    /**
     * Draws a box over the game; a size of 0 puts it in the middle. Buttons stand one a line. The text of an editable
     * box belongs to the player. With seconds above 0 the box ends by itself, as if button -1 had been pressed.
     */
    static native void show(int number, String title, String text, String buttons, boolean editable, float seconds,
            int x, int y, int width, int height);

    /** A box with a web page. Its blocks stand one a line, each behind a character for its kind. */
    static native void showPage(int number, String blocks, int x, int y, int width, int height);

    /** A small wheel that turns in the middle of the screen. */
    static native void showBusyWheel(int number);

    static native void setText(int number, String text);

    static native void hide(int number);

    static native void keepScreenOn(boolean on);

    /** Around work on another thread that ends with GameView.queueEvent(): a run that repeats exactly waits for it. */
    static native long workBegins();

    static native void workEnds(long work);
}
