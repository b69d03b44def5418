// Self-signed certificates for "localhost". Only tests use them.

const key = `-----BEGIN EC PRIVATE KEY-----
MHcCAQEEIL8zDvFfq0Odd7Fu3aNrOHq3/Hqzpw9fOhmvjdvKL0+4oAoGCCqGSM49
AwEHoUQDQgAEV1i8yQidneHjOwPQqw5tfaKexk8N3d6jaLQ9LjwXUyePEtykGPLC
px1gKHkA6Nr5+yRYWYxFVxKDBcNS5S/Orw==
-----END EC PRIVATE KEY-----`;

const valid = `-----BEGIN CERTIFICATE-----
MIIBEDCBuAIBATAKBggqhkjOPQQDAjAUMRIwEAYDVQQDDAlsb2NhbGhvc3QwIBcN
MjAwMTAxMDAwMDAwWhgPMjEyMDAxMDEwMDAwMDBaMBQxEjAQBgNVBAMMCWxvY2Fs
aG9zdDBZMBMGByqGSM49AgEGCCqGSM49AwEHA0IABFdYvMkInZ3h4zsD0KsObX2i
nsZPDd3eo2i0PS48F1MnjxLcpBjywqcdYCh5AOja+fskWFmMRVcSgwXDUuUvzq8w
CgYIKoZIzj0EAwIDRwAwRAIgSR5dwKbL3bolK4gUoPGDvjrqV0UDOPXAUeLiB6ze
z7wCIEYwFZ01J7BRoNN9I4bI+NH9Rpaoa9GBZcyLbW0ygyQK
-----END CERTIFICATE-----`;

const old = `-----BEGIN CERTIFICATE-----
MIIBDjCBtgIBAjAKBggqhkjOPQQDAjAUMRIwEAYDVQQDDAlsb2NhbGhvc3QwHhcN
MjAwMTAxMDAwMDAwWhcNMjEwMTAxMDAwMDAwWjAUMRIwEAYDVQQDDAlsb2NhbGhv
c3QwWTATBgcqhkjOPQIBBggqhkjOPQMBBwNCAARXWLzJCJ2d4eM7A9CrDm19op7G
Tw3d3qNotD0uPBdTJ48S3KQY8sKnHWAoeQDo2vn7JFhZjEVXEoMFw1LlL86vMAoG
CCqGSM49BAMCA0cAMEQCIBLcZTSJCc4cy7n+A6DJqK5Y65BJj12BNin0zXVPNDUb
AiBrHOADqv7K+bd8B0XO7o4fUjSDU0PX+M2cT/trPVvvZQ==
-----END CERTIFICATE-----`;

/** Valid from 2020 to 2120. */
export const certificate = { key: Buffer.from(key), cert: Buffer.from(valid) };
/** Expired in 2021. */
export const expiredCertificate = { key: certificate.key, cert: Buffer.from(old) };
