// A number that tells this browser from others; the server sees it at each login.

const SERIAL_KEY = "vestrel_serial";
const SERIAL_BYTES = 4;
const SERIAL = /^[0-9a-f]{8}$/i;

/** The stored serial, or a new one where that is missing or damaged. Where nothing can be stored, each visit gets its own. */
export function browserSerial(): string {
  try {
    const stored = localStorage.getItem(SERIAL_KEY);
    if (stored !== null && SERIAL.test(stored)) return stored;
  } catch {
    // No storage: the serial lasts for this visit.
  }
  const bytes = crypto.getRandomValues(new Uint8Array(SERIAL_BYTES));
  const serial = Array.from(bytes, (byte) => byte.toString(16).padStart(2, "0")).join("");
  try {
    localStorage.setItem(SERIAL_KEY, serial);
  } catch {
    // As above.
  }
  return serial;
}
