/*
 * Has the openssl program make an authority that signs itself, then two certificates issued by it,
 * one for each end of a connection. The order matters: the authority's key and certificate are
 * inputs for the other two.
 */
#include "support/TestCertificates.h"

#include <QDir>
#include <QProcess>
#include <QTemporaryDir>
#include <stdexcept>

namespace {

void runOpenssl(const QStringList &arguments)
{
    QProcess openssl;
    openssl.start("openssl", arguments);
    // waitForFinished() also fails when the program cannot be started or exceeds the default 30
    // seconds. The message joins Qt's reason with what openssl itself printed, as either may hold
    // the cause.
    if (!openssl.waitForFinished() || openssl.exitStatus() != QProcess::NormalExit || openssl.exitCode() != 0)
        throw std::runtime_error("No test certificate: " + openssl.errorString().toStdString() + '\n' +
                                 openssl.readAllStandardError().toStdString());
}

} // namespace

void writeTestCertificates(const QString &folder, TestKeys keys)
{
    const QDir dir(folder);
    if (!dir.mkpath("SSLKeys"))
        throw std::runtime_error("No folder for the test certificates");
    // Deleted on return, and the authority's key with it: nothing more can be issued by this
    // authority afterwards.
    const QTemporaryDir hidden;
    const QString authorityKey = hidden.filePath("key.pem");
    const QString authority = dir.filePath("SSLKeys/ca_cert.pem");

    const auto write = [keys](const QString &name, const QString &key, const QString &certificate,
                              const QStringList &options) {
        const QStringList newKey = keys == TestKeys::RSA
                                       ? QStringList{"-newkey", "rsa:2048"}
                                       : QStringList{"-newkey", "ec", "-pkeyopt", "ec_paramgen_curve:P-256"};
        // The null device as configuration keeps the machine's own openssl settings out, and
        // -nodes leaves the keys without a passphrase.
        runOpenssl(QStringList{"req", "-x509", "-config", QProcess::nullDevice(), "-nodes", "-sha256"} +
                   newKey + QStringList{"-subj", "/CN=" + name, "-keyout", key, "-out", certificate} +
                   options);
    };
    write("Test authority", authorityKey, authority, {"-addext", "basicConstraints=critical,CA:TRUE"});
    const QStringList issued{"-CA",        authority, "-CAkey",
                             authorityKey, "-addext", "basicConstraints=critical,CA:FALSE"};
    write("Client", dir.filePath("SSLKeys/client_key.pem"), dir.filePath("SSLKeys/client_cert.pem"), issued);
    write("Instrument", dir.filePath("server_key.pem"), dir.filePath("server_cert.pem"), issued);
}
