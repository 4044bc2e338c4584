// Makes this room's types known to QML.
#pragma once

void registerReportTypes();
