/*
 * Turns three path macros into constants that other sources link to.
 */
#include "support/Places.h"

const char *const PICTURES_FOLDER = NELVAR_PICTURES;
const char *const TESTS_FOLDER = NELVAR_TESTS;
const char *const INSTRUMENT_PROGRAM = NELVAR_INSTRUMENT;
