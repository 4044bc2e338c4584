#include "support/TestCertificates.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <stdexcept>

namespace {

// Of a new key. Without `options` that name another issuer, it signs itself.
void writeCertificate(const QString &name, const QString &key, const QString &certificate,
                      const QStringList &options)
{
    const QStringList arguments{
        "req",   "-x509", "-config", QProcess::nullDevice(), "-newkey", "rsa:2048", "-nodes", "-sha256",
        "-days", "30",    "-subj",   "/CN=" + name,          "-keyout", key,        "-out",   certificate};
    QProcess openssl;
    openssl.start("openssl", arguments + options);
    if (!openssl.waitForFinished() || openssl.exitStatus() != QProcess::NormalExit || openssl.exitCode() != 0)
        throw std::runtime_error("No test certificate: " + openssl.errorString().toStdString() + '\n' +
                                 openssl.readAllStandardError().toStdString());
}

} // namespace

void writeTestCertificates(const QString &folder)
{
    const QTemporaryDir authority;
    const QString authorityKey = authority.filePath("key.pem");
    const QDir dir(folder);
    if (!dir.mkpath("SSLKeys"))
        throw std::runtime_error("No folder for the test certificates");
    const QString authorityCertificate = dir.filePath("SSLKeys/ca_cert.pem");
    writeCertificate("Test authority", authorityKey, authorityCertificate,
                     {"-addext", "basicConstraints=critical,CA:TRUE"});

    const QStringList issued{
        "-CA", authorityCertificate, "-CAkey", authorityKey, "-addext", "basicConstraints=critical,CA:FALSE"};
    writeCertificate("Client", dir.filePath("SSLKeys/client_key.pem"),
                     dir.filePath("SSLKeys/client_cert.pem"), issued);
    writeCertificate("Instrument", dir.filePath("server_key.pem"), dir.filePath("server_cert.pem"), issued);
}
