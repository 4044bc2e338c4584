// Certificates for encrypted connections between the program and a simulated instrument.
#pragma once

#include <QString>

enum class TestKeys { RSA, EC };

// Into SSLKeys/ what the program needs: client_key.pem, client_cert.pem and ca_cert.pem. Beside it what the
// instrument needs: server_key.pem and server_cert.pem. Each call has an authority of its own, which trusts
// no certificate of another call. Throws std::runtime_error.
void writeTestCertificates(const QString &folder, TestKeys keys = TestKeys::RSA);
