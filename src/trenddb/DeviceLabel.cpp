#include "trenddb/DeviceLabel.h"

#include <QCryptographicHash>
#include <QRegularExpression>
#include <algorithm>
#include <vector>

QString decryptLabel(const QString &serialNumber, std::span<const uchar> labelBytes)
{
    const QByteArray mask = QCryptographicHash::hash(serialNumber.toUtf8(), QCryptographicHash::Md5);
    std::vector<uchar> plain(labelBytes.begin(), labelBytes.end());
    for (size_t i = 0; i < plain.size(); ++i)
        plain[i] ^= static_cast<uchar>(mask[static_cast<int>(i) % mask.size()]);

    // Instruments append an id of their own to some labels.
    static const QRegularExpression carrowelId(
        QStringLiteral("-[0-9a-fA-F|]{8}(-[0-9a-fA-F|]{4}){3}-[0-9a-fA-F|]{12}"));
    return parseLabel(plain).remove(carrowelId);
}

QString parseLabel(std::span<const uchar> labelBytes)
{
    const auto end = std::find(labelBytes.begin(), labelBytes.end(), uchar(0));
    return QString::fromLatin1(reinterpret_cast<const char *>(labelBytes.data()),
                               static_cast<int>(end - labelBytes.begin()));
}
