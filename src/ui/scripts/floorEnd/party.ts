/** A place for a member of the party at a floor's end: variables, and components by their numbers. */
export interface PartySlot {
  /** 1 while the place is taken. */
  readonly occupied: number;
  readonly nameVarc: number;
  /** The first of six in a row. */
  readonly titleVarc: number;
  readonly statusVarc: number;
  /** What opens on a click. */
  readonly row: number;
  /** The name; the six titles follow it. */
  readonly name: number;
  readonly arrow: number;
  /** The line above the row; the first has none. */
  readonly divider: number | null;
  readonly statusButton: number;
  readonly statusMark: number;
}

export const PARTY: readonly PartySlot[] = [
  {
    occupied: 1198,
    nameVarc: 310,
    titleVarc: 1203,
    statusVarc: 1397,
    row: 265,
    name: 309,
    arrow: 317,
    divider: null,
    statusButton: 322,
    statusMark: 323,
  },
  {
    occupied: 1199,
    nameVarc: 311,
    titleVarc: 1209,
    statusVarc: 1398,
    row: 266,
    name: 267,
    arrow: 275,
    divider: 316,
    statusButton: 321,
    statusMark: 324,
  },
  {
    occupied: 1200,
    nameVarc: 312,
    titleVarc: 1215,
    statusVarc: 1399,
    row: 276,
    name: 277,
    arrow: 285,
    divider: 274,
    statusButton: 320,
    statusMark: 325,
  },
  {
    occupied: 1201,
    nameVarc: 313,
    titleVarc: 1221,
    statusVarc: 1400,
    row: 286,
    name: 287,
    arrow: 295,
    divider: 284,
    statusButton: 319,
    statusMark: 326,
  },
  {
    occupied: 1202,
    nameVarc: 314,
    titleVarc: 1227,
    statusVarc: 1401,
    row: 296,
    name: 301,
    arrow: 308,
    divider: 294,
    statusButton: 318,
    statusMark: 327,
  },
];
