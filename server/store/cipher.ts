import { createCipheriv, createDecipheriv, createHash, createHmac, randomBytes } from 'node:crypto';

const ALGORITHM = 'aes-256-gcm';
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/**
 * Encrypts what is stored. A request is signed with the token itself, so the server can't make do
 * with a hash of it: the next best is a store that is of no use without the secret.
 */
export class Cipher {
  private readonly key: Buffer;
  /** Random bytes are drawn for many nonces at once: each draw costs more than an encryption. */
  private nonces: Buffer = Buffer.alloc(0);

  constructor(secret: string) {
    this.key = createHash('sha256').update(secret).digest();
  }

  /** Another key, for that purpose alone. It is the same whatever the store has forgotten. */
  keyFor(purpose: string): Buffer {
    return createHmac('sha256', this.key).update(purpose).digest();
  }

  /** What is stored under one name can't be read under another. */
  encrypt(name: string, plain: Uint8Array): Buffer {
    if (this.nonces.length === 0) this.nonces = randomBytes(NONCE_BYTES * 1024);
    const nonce = this.nonces.subarray(0, NONCE_BYTES);
    this.nonces = this.nonces.subarray(NONCE_BYTES);
    const cipher = createCipheriv(ALGORITHM, this.key, nonce).setAAD(Buffer.from(name));
    return Buffer.concat([nonce, cipher.update(plain), cipher.final(), cipher.getAuthTag()]);
  }

  /** Throws when the bytes are damaged or were encrypted with another secret. */
  decrypt(name: string, stored: Uint8Array): Buffer {
    const cipher = createDecipheriv(ALGORITHM, this.key, stored.subarray(0, NONCE_BYTES));
    cipher.setAAD(Buffer.from(name));
    cipher.setAuthTag(stored.subarray(-TAG_BYTES));
    const plain = cipher.update(stored.subarray(NONCE_BYTES, -TAG_BYTES));
    cipher.final();
    return plain;
  }
}
