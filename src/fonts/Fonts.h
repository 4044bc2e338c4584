// The program's type faces, on the screen and on paper.
#pragma once

// Once, when the application object stands.
void addFonts();
