// The characters that each field of the login screen takes.

export const VALID_AUTH_KEYS = "0123456789";

export const VALID_CC_NAME_KEYSOTHER =
  "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789 ";

export const validUserPassChars =
  "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789" +
  "!\"£$%^&*()-_=+[{]};:'@#~,<.>/?\\| ";
