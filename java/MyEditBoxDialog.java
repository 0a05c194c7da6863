package jp.co.brindlecap.quorvelline;

import java.util.List;

/** The form in which a letter is written. It closes itself when it reports. */
final class MyEditBoxDialog extends Panel {
    private static final List<String> BUTTONS = List.of("送信", "キャンセル");

    private static final MyEditBoxDialog form = new MyEditBoxDialog();
    private long listener;

    static native void resultSendMailJni(int result);

    static native void editTextClose();

    static void open(String addressee, long listener) {
        form.listener = listener;
        form.show(addressee, "", BUTTONS, true, 0, Place.MIDDLE);
    }

    @Override
    void pressed(int button, String text) {
        if (button == 0)
            MyNativeListener.pressedSend(listener, text);
        else
            MyNativeListener.pressedCancel(listener);
        editTextClose();
    }
}
