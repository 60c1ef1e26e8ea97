// What the phone app gives the page that runs inside it, as far as the game needs it: a plugin with sockets. It
// forwards to the world's server.
import type { NativeSocketPlugin } from "../../src/platform/native/NativeSocketTransport";

/** Runs in the page, before all of its scripts. */
export function phoneApp(): void {
  type Events = "socketData" | "socketClose";
  const listeners: { event: Events; tell: (news: { id: number; data?: string }) => void }[] = [];
  const sockets = new Map<number, WebSocket>();
  const tell = (event: Events, news: { id: number; data?: string }) => {
    for (const one of listeners) if (one.event === event) one.tell(news);
  };
  const plugin: NativeSocketPlugin = {
    connect: () =>
      new Promise((resolve, reject) => {
        const id = sockets.size + 1;
        const socket = new WebSocket(`ws://${location.host}/bridge`);
        socket.binaryType = "arraybuffer";
        sockets.set(id, socket);
        socket.onopen = () => resolve({ id });
        socket.onerror = reject;
        socket.onclose = () => tell("socketClose", { id });
        socket.onmessage = ({ data }: MessageEvent<ArrayBuffer>) => {
          const letters = Array.from(new Uint8Array(data), (byte) => String.fromCharCode(byte));
          tell("socketData", { id, data: btoa(letters.join("")) });
        };
      }),
    async send({ id, data }) {
      // Phones take their time.
      await new Promise((resolve) => setTimeout(resolve, 1));
      sockets.get(Number(id))?.send(Uint8Array.from(atob(data), (letter) => letter.charCodeAt(0)));
    },
    async close({ id }) {
      sockets.get(Number(id))?.close();
    },
    async addListener(event: Events, handler: (news: { id: number; data?: string }) => void) {
      listeners.push({ event, tell: handler });
      return { remove: async () => undefined };
    },
  };
  window.VESTREL_SHELL = { isNativePlatform: () => true, Plugins: { VestrelSocket: plugin } };
}
