// What this world and its clients agree on: the client's build takes these values as settings.
import type { Environment } from "../../../tools/settings";
import { loginKey, modulus } from "./loginKey";

/** Four bytes XORed onto the packed name's upper half. */
export const NAME_MASK = 0x4d1f_83a6;
/** Follows the cipher seeds in the login block. */
export const SEED_TAG = 0x2b8e_07c5;
/** Ends the encrypted part of the login block, before a zero byte. */
export const END_TAG = 0x61d3;
/** Added to every seed word of the cipher that masks what the server sends. */
export const CIPHER_OFFSET = 73;

/** The environment in which to build a client for this world. */
export const buildSettings = (): Environment => ({
  VESTREL_LOGIN_MODULUS: modulus(loginKey()),
  VESTREL_LOGIN_NAME_MASK: String(NAME_MASK),
  VESTREL_LOGIN_SEED_TAG: String(SEED_TAG),
  VESTREL_LOGIN_END_TAG: String(END_TAG),
  VESTREL_CIPHER_OFFSET: String(CIPHER_OFFSET),
});
