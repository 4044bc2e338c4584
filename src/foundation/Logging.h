// Where log messages go. Every room logs through Qt (qDebug, qCWarning and so on), from any thread; names,
// labels, serial numbers and other data of patients never belong in a message.
#pragma once

// Called once, at the very start. With the log switched on (isLoggingEnabled), each message becomes a line on
// the console and in a file of the day below appLogDir(). With it switched off, messages go nowhere, except
// that Qt still prints why it ends the program (qFatal), and what is wrong with the screen.
void startLogging();
