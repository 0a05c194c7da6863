package jp.co.brindlecap.quorvelline;

import java.util.List;

/** The form in which a letter is written. It closes itself when it reports, but stays open for an empty letter. */
final class MyEditBoxDialog extends Panel {
    private static final List<String> BUTTONS = List.of("送信", "キャンセル");

    private static final MyEditBoxDialog form = new MyEditBoxDialog();
    private String addressee;
    private long listener;

    static native void resultSendMailJni(int result);

    static native void editTextClose();

    static void open(String addressee, long listener) {
        form.addressee = addressee;
        form.listener = listener;
        form.show();
    }

    private void show() {
        show(addressee, "", BUTTONS, true, 0, Place.MIDDLE);
    }

    @Override
    void pressed(int button, String text) {
        if (button == 0)
            MyNativeListener.pressedSend(listener, text);
        else
            MyNativeListener.pressedCancel(listener);
        if (button == 0 && text.isEmpty())
            show();
        else
            editTextClose();
    }
}
