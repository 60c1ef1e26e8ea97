// What the phone tells of itself: its battery, and how it is connected. Few browsers tell all of it.

export interface DeviceStatus {
  /** In percent; null while it isn't known. */
  batteryLevel: number | null;
  charging: boolean;
  /** Null when the kind of connection isn't known. */
  wifi: boolean | null;
}

interface Battery extends EventTarget {
  readonly level: number;
  readonly charging: boolean;
}

interface Connection extends Partial<EventTarget> {
  readonly type?: string;
}

declare global {
  /** What only some browsers have. */
  interface Navigator {
    getBattery?(): Promise<Battery>;
    readonly connection?: Connection;
  }
}

type DeviceSource = Pick<Navigator, "connection" | "getBattery">;

/** One record for as long as the page lives; the phone's answers change it. */
export function watchDeviceStatus(device: DeviceSource = navigator): DeviceStatus {
  const status: DeviceStatus = { batteryLevel: null, charging: false, wifi: null };
  // A page may be forbidden to ask for either.
  watchBattery(device, status).catch(() => {});
  try {
    watchConnection(device, status);
  } catch {}
  return status;
}

async function watchBattery(device: DeviceSource, status: DeviceStatus): Promise<void> {
  const battery = await device.getBattery?.();
  if (!battery) return;
  const read = () => {
    status.batteryLevel = Math.round(battery.level * 100);
    status.charging = battery.charging;
  };
  read();
  battery.addEventListener("levelchange", read);
  battery.addEventListener("chargingchange", read);
}

function watchConnection({ connection }: DeviceSource, status: DeviceStatus): void {
  if (!connection) return;
  const read = () => {
    const { type = "unknown" } = connection;
    status.wifi = type === "unknown" ? null : type === "wifi";
  };
  read();
  connection.addEventListener?.("change", read);
}
