#pragma once

// IPAex Gothic, as Debian installs it.
inline constexpr char TEST_FONT[] = "/usr/share/fonts/opentype/ipaexfont-gothic/ipaexg.ttf";
