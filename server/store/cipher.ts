import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto';

const ALGORITHM = 'aes-256-gcm';
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/**
 * Encrypts what is stored. A request is signed with the token itself, so the server can't make do
 * with a hash of it: the next best is a store that is of no use without the secret.
 */
export class Cipher {
  private readonly key: Buffer;

  constructor(secret: string) {
    this.key = createHash('sha256').update(secret).digest();
  }

  encrypt(plain: Uint8Array): Buffer {
    const nonce = randomBytes(NONCE_BYTES);
    const cipher = createCipheriv(ALGORITHM, this.key, nonce);
    return Buffer.concat([nonce, cipher.update(plain), cipher.final(), cipher.getAuthTag()]);
  }

  /** Throws when the bytes are damaged or were encrypted with another secret. */
  decrypt(stored: Uint8Array): Buffer {
    const cipher = createDecipheriv(ALGORITHM, this.key, stored.subarray(0, NONCE_BYTES));
    cipher.setAuthTag(stored.subarray(-TAG_BYTES));
    const plain = cipher.update(stored.subarray(NONCE_BYTES, -TAG_BYTES));
    cipher.final();
    return plain;
  }
}
