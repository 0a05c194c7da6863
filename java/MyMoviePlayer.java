package jp.co.brindlecap.quorvelline;

import java.util.List;

/** The full-screen movie player. Here a movie is a box that lasts one second. */
final class MyMoviePlayer extends Panel {
    private static final float SECONDS = 1;

    private static final MyMoviePlayer player = new MyMoviePlayer();

    static native void jniCallNextView();

    static native void jniCallPlayBgm(String name);

    static void play(String file, String music) {
        player.show("ムービー", file.substring(file.lastIndexOf('/') + 1), List.of(), false, SECONDS, Place.MIDDLE);
        if (!music.isEmpty())
            GameView.queueEvent(() -> jniCallPlayBgm(music));
    }

    /** Whether there was one to close. */
    static boolean close() {
        boolean wasOpen = player.isOpen();
        player.hide();
        return wasOpen;
    }

    @Override
    void pressed(int button, String text) {
        jniCallNextView();
    }
}
