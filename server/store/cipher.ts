import { createCipheriv, createDecipheriv, createHash, createHmac, randomBytes } from 'node:crypto';

const ALGORITHM = 'aes-256-gcm';
const NONCE_BYTES = 12;
const TAG_BYTES = 16;

/**
 * Encrypts the stored values, which include the players' login tokens. Hashes of the tokens
 * wouldn't be enough, because the server needs a token itself to check a request's signature.
 * Without the secret, a stolen store is of no use.
 */
export class Cipher {
  private readonly key: Buffer;
  /** Random bytes for many nonces at once, because drawing them takes longer than an encryption. */
  private nonces: Buffer = Buffer.alloc(0);

  constructor(secret: string) {
    this.key = createHash('sha256').update(secret).digest();
  }

  /**
   * Derives a key that is used for one purpose only. It depends on nothing but the secret, so it is
   * the same after a backup was restored.
   */
  keyFor(purpose: string): Buffer {
    return createHmac('sha256', this.key).update(purpose).digest();
  }

  /** Encrypts a value for this name. It can't be decrypted under another name. */
  encrypt(name: string, plain: Uint8Array): Buffer {
    if (this.nonces.length === 0) this.nonces = randomBytes(NONCE_BYTES * 1024);
    const nonce = this.nonces.subarray(0, NONCE_BYTES);
    this.nonces = this.nonces.subarray(NONCE_BYTES);
    const cipher = createCipheriv(ALGORITHM, this.key, nonce).setAAD(Buffer.from(name));
    return Buffer.concat([nonce, cipher.update(plain), cipher.final(), cipher.getAuthTag()]);
  }

  /** Throws if the bytes are damaged, or were encrypted with another secret or name. */
  decrypt(name: string, stored: Uint8Array): Buffer {
    const cipher = createDecipheriv(ALGORITHM, this.key, stored.subarray(0, NONCE_BYTES));
    cipher.setAAD(Buffer.from(name));
    cipher.setAuthTag(stored.subarray(-TAG_BYTES));
    const plain = cipher.update(stored.subarray(NONCE_BYTES, -TAG_BYTES));
    cipher.final();
    return plain;
  }
}
