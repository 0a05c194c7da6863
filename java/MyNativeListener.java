package jp.co.brindlecap.quorvelline;

/** Takes what the player did with the mail form to the game's listener, named by its handle. */
final class MyNativeListener {
    private MyNativeListener() {}

    static native void pressedSend(long handle, String text);

    static native void pressedCancel(long handle);

    static native void pressedError(long handle);
}
