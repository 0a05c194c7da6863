package jp.co.brindlecap.quorvelline;

import java.nio.file.Path;
import java.security.SecureRandom;
import java.util.Random;

/** The activity. It loads the library and offers what the game services of the phone would. */
final class quorvelline {
    static Path privateDirectory;
    static Random random;

    private quorvelline() {}

    static void create(String library, String assets, String privateDirectory, long seed) {
        prepare(privateDirectory, seed);
        System.load(library);
        GameView.roots(assets, privateDirectory);
    }

    /** With a seed above 0 everything random on this side repeats. */
    static void prepare(String privateDirectory, long seed) {
        quorvelline.privateDirectory = Path.of(privateDirectory);
        random = seed > 0 ? new Random(seed) : new SecureRandom();
    }

    static void showAchievements() {
        System.out.println("achievements");
    }

    static void showLeaderboards() {
        System.out.println("leaderboards");
    }

    static void unlockAchievementSkill(String id) {
        System.out.println("achievement " + id);
    }

    static void showHideGoogleButton(boolean show) {
        System.out.println("sign-in button " + (show ? "shown" : "hidden"));
    }

    static boolean isLogin() {
        return false;
    }
}
