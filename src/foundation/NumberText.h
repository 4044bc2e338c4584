// Numbers as the texts that people read and files keep. Ties are judged on the exact binary value and go to
// even; real numbers print in their shortest form with at least one decimal: 97.0, 97.46.
#pragma once

#include <QString>
#include <optional>

QString numberText(double number);

// Rounded to `precision` decimals, to tens and hundreds when it is negative, to a whole number without it.
QString formatNumber(double number, std::optional<int> precision = 1);
// Whole numbers have no decimals to round: QString::number.
QString formatNumber(int number, std::optional<int> precision = 1) = delete;

// `places` decimals when there are any, else a whole number.
double roundedTo(double value, int places);

// In upper-case digits with leading zeros: "0000A1B2". Devices name files and info types so.
QString hexText(quint32 number, int digits = 1);

// Channel and parameter ids are numbers inside the program and decimal texts in the database, in files and in
// QML.
QString idText(int id);
std::optional<int> idFromText(const QString &text);

// Labels in exports do without special characters: "SpO₂" becomes "SpO2", "Δ" becomes "delta ".
QString withoutSpecialCharacters(QString text);
