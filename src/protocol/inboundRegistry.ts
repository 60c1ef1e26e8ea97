// Every packet that the game server may send, with the part of the client that acts on it. A packet
// that isn't listed means that the stream is out of step, and ends the session.

/**
 * Who acts on a packet: M5 the world model, M6 the renderer and the camera, M7 the interfaces, M9 the
 * audio; "dead" ones the server no longer sends. The names appear in reports.
 */
export type PacketOwner = "M5" | "M6" | "M7" | "M9" | "dead";

export interface InboundOpcode {
  /** Shown in the report of a packet that nothing acts on. */
  readonly what: string;
  readonly owner: PacketOwner;
}

export const LOGOUT_OPCODE = 109;

const PACKETS: Readonly<Record<PacketOwner, Readonly<Record<number, string>>>> = {
  M5: {
    1: "reset every player animation",
    3: "high memory mode, then reload the region",
    4: "zone: area graphic",
    30: "zone: area graphic over a rectangle",
    44: "zone: ground item added, wide id",
    60: "zone container",
    64: "clear one zone",
    65: "NPC update",
    73: "load region",
    78: "walk-here marker",
    81: "player update",
    84: "zone: ground stack resized",
    85: "zone cursor",
    86: "change plane",
    88: "face an NPC at a coordinate",
    101: "zone: loc removed",
    105: "zone: dead region-sound block",
    117: "zone: projectile",
    147: "zone: player takes a loc model",
    151: "zone: loc added",
    153: "zone: drop spawn requests",
    156: "zone: ground item removed",
    159: "zone: item projectile",
    160: "zone: loc animates",
    215: "zone: ground item added",
    225: "zone: area graphic, extended",
    235: "zone: recoloured projectile",
    241: "load dynamic region",
    249: "the local player index and its member flag",
  },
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
    27: "open a text-input dialog",
    28: "open a command-input dialog",
    29: "shadow strength",
    31: "open an amount-input dialog",
    34: "mystery box state",
    35: "arm one of the five camera shake axes",
    36: "client setting, one byte, with an observer hook",
    38: "autocast selection",
    40: "set a varc string, byte-length",
    41: "set a varc string, short-length",
    42: "set a varc int, one byte",
    43: "set a varc int, four bytes",
    45: "total experience",
    46: "run a client script",
    50: "friend list entry",
    53: "item container contents",
    54: "add an effect timer",
    55: "remove an effect timer",
    61: "multiway icon",
    62: "Delving overlay",
    68: "flush pending varbit settings",
    70: "component position offset",
    71: "set a tab s interface",
    72: "clear an inventory container",
    75: "set a component s media",
    79: "component scroll position",
    87: "varbit config, four bytes",
    90: "venom state",
    91: "poison state",
    92: "set a varbit, one byte",
    93: "set a varbit, four bytes",
    97: "open an interface",
    104: "set a right-click option",
    106: "select a tab",
    107: "release the camera, and stop every shake",
    108: "special attack toggled",
    109: "log out",
    110: "run energy",
    111: "special attack energy",
    112: "ironman mode",
    113: "run state",
    114: "system update countdown",
    115: "clan chat options",
    122: "set a component colour",
    123: "console message",
    124: "experience gained in a skill",
    125: "broadcast message",
    126: "set a component s text",
    127: "the local player s rights",
    128: "close the chatbox dialog",
    129: "set a container s scroll height by short id",
    132: "component recolour set",
    134: "skill level and experience",
    142: "open a chatbox overlay",
    161: "set a component s frame colour",
    164: "open an inventory overlay",
    166: "slot colour / highlight",
    171: "hide or show a component",
    172: "optional string, guarded",
    174: "follow an NPC or a player, and hide the local one",
    176: "welcome screen fields",
    177: "lock the camera to a position",
    178: "draw the game pane or not",
    179: "on-screen notice with a position",
    185: "run a hardcoded client action by id",
    187: "open a name-input dialog",
    190: "show an NPC in a component",
    191: "hide a range of components",
    196: "private message",
    200: "component animation",
    202: "toggle a range of components",
    203: "bulk component visibility",
    204: "bulk component adjustment",
    205: "name an entity in a component",
    206: "chat privacy modes",
    207: "entity health for a component",
    209: "swap a component s id",
    212: "component colour, four bytes",
    213: "component size",
    214: "ignore list",
    217: "clan chat message",
    218: "open a chatbox dialog",
    219: "close the inventory overlay",
    221: "input text type",
    222: "town hall board",
    226: "NPC drop table",
    230: "show a model in a component",
    233: "show an item in a component",
    240: "carried weight",
    244: "cindermart slot",
    246: "component model with a zoom and offset",
    247: "set a component s text by id",
    248: "open an interface with a sub-interface",
    253: "server message, with client-side commands",
    254: "the world hint arrow: an NPC, a player or a tile",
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
export const INBOUND_OPCODES: readonly (InboundOpcode | undefined)[] = byOpcode();

function byOpcode(): (InboundOpcode | undefined)[] {
  const opcodes: (InboundOpcode | undefined)[] = new Array(256).fill(undefined);
  for (const owner of ["M5", "M6", "M7", "M9", "dead"] as const) {
    for (const [opcode, what] of Object.entries(PACKETS[owner])) {
      opcodes[Number(opcode)] = { what, owner };
    }
  }
  return opcodes;
}
