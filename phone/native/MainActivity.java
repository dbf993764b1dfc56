package com.tabiro.app;

import android.os.Build;
import android.os.Bundle;
import android.webkit.WebView;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;
import com.getcapacitor.BridgeActivity;
import com.getcapacitor.WebViewListener;

/**
 * The app lies under the system's bars and is told how much of it they cover. The keyboard makes it shorter. Android 10
 * doesn't say how high that is: there the bars stay beside the app, and the system itself makes room.
 */
public class MainActivity extends BridgeActivity {

    private Insets bars = Insets.NONE;

    @Override
    protected void onCreate(Bundle state) {
        super.onCreate(state);
        // The phone has no web view.
        if (bridge == null || Build.VERSION.SDK_INT < Build.VERSION_CODES.R) return;
        WindowCompat.setDecorFitsSystemWindows(getWindow(), false);
        ViewCompat.setOnApplyWindowInsetsListener(findViewById(android.R.id.content), (content, insets) -> {
            Insets system = insets.getInsets(WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout());
            int keyboard = insets.getInsets(WindowInsetsCompat.Type.ime()).bottom;
            content.setPadding(system.left, 0, system.right, keyboard);
            bars = Insets.of(0, system.top, 0, keyboard > 0 ? 0 : system.bottom);
            tellInsets();
            return WindowInsetsCompat.CONSUMED;
        });
        bridge.addWebViewListener(new WebViewListener() {
            @Override
            public void onPageLoaded(WebView page) {
                tellInsets();
            }
        });
    }

    /** app/ui/theme.css takes them from there. */
    private void tellInsets() {
        tell("top", bars.top);
        tell("bottom", bars.bottom);
    }

    private void tell(String side, int pixels) {
        float inset = pixels / getResources().getDisplayMetrics().density;
        bridge.eval("document.documentElement.style.setProperty('--inset-" + side + "', '" + inset + "px')", null);
    }
}
