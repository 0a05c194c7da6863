#pragma once

// Puts C++ in the place of the platform's cipher, digests, folders and ids.
void replacePlatform();
