/*
 * Checks that the object watchDeviceStatus returns is filled in place: the caller keeps one status
 * and reads it again after the battery or the connection has fired its event. Missing, refused or
 * unnamed sources leave it at the values of `unknown`.
 */
import { expect, test } from "vitest";
import { watchDeviceStatus } from "../../src/platform/browser/deviceStatus";

const unknown = { batteryLevel: null, charging: false, wifi: null };

test("follows battery and connection", async () => {
  const battery = Object.assign(new EventTarget(), { level: 0.555, charging: true });
  const connection = Object.assign(new EventTarget(), { type: "wifi" });
  const status = watchDeviceStatus({ getBattery: async () => battery, connection });
  expect(status).toEqual({ ...unknown, wifi: true });
  // getBattery answers through a promise, so its values arrive some microtasks later; the level
  // 0.555 then reads 56 percent, rounded.
  await Promise.resolve();
  await Promise.resolve();
  expect(status).toEqual({ batteryLevel: 56, charging: true, wifi: true });

  Object.assign(battery, { level: 0, charging: false });
  battery.dispatchEvent(new Event("levelchange"));
  connection.type = "cellular";
  connection.dispatchEvent(new Event("change"));
  expect(status).toEqual({ batteryLevel: 0, charging: false, wifi: false });
});

test("knows nothing where the browser tells nothing", async () => {
  const refuses = async () => {
    throw new Error("forbidden");
  };
  expect(watchDeviceStatus({})).toEqual(unknown);
  expect(watchDeviceStatus({ getBattery: refuses, connection: { type: "unknown" } })).toEqual(
    unknown,
  );
});
