// An SQLite VFS: how SQLite reaches the files of a database. By itself it reads page by page and writes three
// pieces for each page that changes, and a network drive takes milliseconds for every one. On Unix it also
// takes a journal for missing when the drive does not answer.
#pragma once

// From now on, databases are read in blocks and their journals written in one piece. To be called before the
// first is opened; again does nothing. Where Qt's driver has a SQLite of its own, all stays as it is.
void useBlockwiseFiles();
