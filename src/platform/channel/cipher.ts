import { gcmsiv } from '@noble/ciphers/aes.js';
import { bytesToHex, bytesToUtf8, hexToBytes, utf8ToBytes } from '@noble/ciphers/utils.js';
import { sha256 } from '@noble/hashes/sha2.js';

const NONCE_BYTES = 12;

const aes = (key: string, nonce: Uint8Array) => gcmsiv(sha256(utf8ToBytes(key)), nonce);

/**
 * Encrypts a text in the form that the platform service uses: AES, with nonce and cipher text in
 * hex. The SIV mode stays secure if a nonce repeats. That matters on hosts without a secure source
 * of random numbers.
 */
export function encrypt(text: string, key: string, random: () => number): string {
  const nonce = Uint8Array.from({ length: NONCE_BYTES }, () => random() * 256);
  return bytesToHex(nonce) + bytesToHex(aes(key, nonce).encrypt(utf8ToBytes(text)));
}

/** Throws if the key is wrong, or if the text was changed. */
export function decrypt(hex: string, key: string): string {
  const bytes = hexToBytes(hex);
  return bytesToUtf8(aes(key, bytes.slice(0, NONCE_BYTES)).decrypt(bytes.slice(NONCE_BYTES)));
}
