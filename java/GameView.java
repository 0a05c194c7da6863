package jp.co.brindlecap.quorvelline;

import java.util.Queue;
import java.util.concurrent.ConcurrentLinkedQueue;

/** The surface that the game draws on. Its natives belong to the GL thread. */
final class GameView {
    private static final Queue<Runnable> events = new ConcurrentLinkedQueue<>();

    private GameView() {}

    static native void roots(String assets, String privateDirectory);

    static native void surface(int width, int height);

    static native void frame();

    static native void pause();

    static native void resume();

    static native void touch(int phase, int finger, float x, float y);

    static native void back();

    /** Runs on the GL thread before the next frame. Any thread. */
    static void queueEvent(Runnable event) {
        events.add(event);
    }

    static void draw() {
        // What an event queues waits for the next frame.
        for (int count = events.size(); count > 0; --count)
            events.remove().run();
        frame();
    }
}
