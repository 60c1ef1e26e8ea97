// The packets that the game server may send though nothing acts on them. One that neither has a handler
// nor is listed here means that the stream is out of step, and ends the session.

export interface DeferredPacket {
  /** Both only appear in the packet's report; the owner is the part of the client that it is meant for. */
  readonly owner: PacketOwner;
  readonly what: string;
}

/** M6 draws and has the camera, M7 has the interfaces, M9 the sound; "dead" packets are no longer sent. */
type PacketOwner = "M6" | "M7" | "M9" | "dead";

export const LOGOUT_OPCODE = 109;

const PACKETS: Readonly<Record<PacketOwner, Readonly<Record<number, string>>>> = {
  M6: {
    5: "ground decorations off, then reload the region",
    6: "ground decorations on, then reload the region",
    10: "show the map arrow",
    80: "fade transition",
    99: "minimap state",
  },
  M7: {
    2: "outside presence state",
    7: "rebuild a fixed tab component",
    8: "set a component model",
    9: "replace a tab component",
    24: "flash a tab",
    46: "run a client script",
    68: "flush pending varbit settings",
    72: "clear an inventory container",
    114: "system update countdown",
    115: "clan chat options",
    122: "set a component colour",
    123: "console message",
    125: "broadcast message",
    161: "set a component s frame colour",
    166: "slot colour / highlight",
    172: "optional string, guarded",
    178: "draw the game pane or not",
    202: "toggle a range of components",
    203: "bulk component visibility",
    205: "name an entity in a component",
    207: "entity health for a component",
    218: "open a chatbox dialog",
    226: "NPC drop table",
    230: "show a model in a component",
    233: "show an item in a component",
    244: "cindermart slot",
  },
  M9: {
    231: "play a song or a sound effect",
  },
  dead: {
    74: "marked NOT USED",
    121: "marked NOT USED",
    175: "marked NO LONGER USED",
    208: "body entirely commented out",
  },
};

/** By opcode. */
export const DEFERRED_PACKETS: Readonly<Partial<Record<number, DeferredPacket>>> =
  Object.fromEntries(
    (["M6", "M7", "M9", "dead"] as const).flatMap((owner) =>
      Object.entries(PACKETS[owner]).map(([opcode, what]) => [opcode, { owner, what }]),
    ),
  );
