/**
 * What a game server and its clients agree on before the first login. Each server has its own
 * values; they reach the client with the page configuration.
 */
export interface LoginProtocol {
  /** The server's public key; the modulus is decimal text, empty when none is configured. */
  readonly rsa: { readonly modulus: string; readonly exponent: number };
  /** Four bytes, first one highest, that are XORed onto the packed name's upper half. */
  readonly nameMask: number;
  /** The 32-bit word after the seeds. */
  readonly seedTag: number;
  /** The 16-bit word that ends the encrypted part. */
  readonly endTag: number;
  /** Added to every seed word of the cipher that masks what the server sends. */
  readonly inboundSeedOffset: number;
}
