/*
 * Turns the bytes of a label field into text, first removing the mask where there is one, and
 * gives an empty string for blank labels.
 */
#include "trenddb/DeviceLabel.h"

#include <QCryptographicHash>
#include <QRegularExpression>
#include <algorithm>
#include <vector>

QString decryptLabel(const QString &serialNumber, std::span<const uchar> labelBytes)
{
    // This test must come before the unmasking, which would turn zeros into the mask's own bytes.
    // An empty field ends here too.
    if (std::ranges::all_of(labelBytes, [](uchar byte) { return byte == 0; }))
        return {}; // never written, and not masked either
    const QByteArray mask = QCryptographicHash::hash(serialNumber.toUtf8(), QCryptographicHash::Md5);
    std::vector<uchar> plain(labelBytes.begin(), labelBytes.end());
    // The mask has 16 bytes and repeats: byte 16 meets mask byte 0 again.
    for (size_t i = 0; i < plain.size(); ++i)
        plain[i] ^= static_cast<uchar>(mask[static_cast<int>(i) % mask.size()]);

    // Instruments append an id of their own to some labels.
    static const QRegularExpression carrowelId(
        QStringLiteral("-[0-9a-fA-F|]{8}(-[0-9a-fA-F|]{4}){3}-[0-9a-fA-F|]{12}"));
    // The closing zero byte can be found only after unmasking. Blankness is checked again because
    // removing the id may leave nothing but spaces.
    return nameIn(parseLabel(plain).remove(carrowelId));
}

QString parseLabel(std::span<const uchar> labelBytes)
{
    // Without a zero byte the search stops at the field's end, and the whole field is the label.
    const auto end = std::find(labelBytes.begin(), labelBytes.end(), uchar(0));
    return nameIn(QString::fromLatin1(reinterpret_cast<const char *>(labelBytes.data()),
                                      static_cast<int>(end - labelBytes.begin())));
}

QString nameIn(const QString &label)
{
    return label.trimmed().isEmpty() ? QString() : label;
}
