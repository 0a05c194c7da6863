/*
 * Runs Program if the options can be read, else returns EXIT_NO_START.
 */
#include "desktop/Program.h"

int main(int count, char** words)
{
    const std::optional<Options> options = readOptions(count, words);
    return options ? Program(*options).run() : EXIT_NO_START;
}
