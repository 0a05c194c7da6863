#pragma once

// The "state" of an area and of a library's entry in the save document.
enum SaveAreaState { AREA_NEW = 0, AREA_ENTERED = 1, AREA_CLEARED = 2 };
enum SaveLibraryState { LIBRARY_UNKNOWN = 0, LIBRARY_MET = 1, LIBRARY_OWNED = 2 };
