/*
 * Checks that a valid stored serial is kept and any other is replaced by eight hex digits, using a
 * stubbed localStorage.
 */
import { afterEach, expect, it, vi } from "vitest";
import { browserSerial } from "../../web/browserSerial";

afterEach(() => void vi.unstubAllGlobals());

it.each([
  ["0123abcd", true],
  ["0123abcd0123", false],
  ["", false],
])("a stored serial of %j stays: %j", (stored, stays) => {
  const storage = new Map([["vestrel_serial", stored]]);
  vi.stubGlobal("localStorage", {
    getItem: (key: string) => storage.get(key) ?? null,
    setItem: (key: string, value: string) => void storage.set(key, value),
  });
  const serial = browserSerial();
  expect(serial).toMatch(/^[0-9a-f]{8}$/);
  expect(serial === stored).toBe(stays);
  // A second call gives the same serial, so a replacement must have been stored.
  expect(browserSerial()).toBe(serial);
});
