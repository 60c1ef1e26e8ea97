// Black cloth that the client lays over the whole screen, as dense as the server wants it.
import type { Interface } from "../../encode/interfaces";
import { rectangle } from "./parts";

const SIZE = { width: 512, height: 700 } as const;

export const curtain: Interface = {
  type: 0,
  id: 35_555,
  looks: SIZE,
  parts: [[0, 0, rectangle(SIZE.width, SIZE.height, 0)]],
};
