// Where tests find files and leave them. They do not name these places themselves: a test without the path of
// its checkout comes from the compiler's cache in every other one.
#pragma once

extern const char *const PICTURES_FOLDER; // to look at
extern const char *const TESTS_FOLDER;    // with their sources
extern const char *const INSTRUMENT_PROGRAM;
