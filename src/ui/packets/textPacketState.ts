/** Components that list a clan's members, one each. */
export const CLAN_LIST_FIRST = 18_144;
const CLAN_LIST_LENGTH = 101;

/** The members of a clan that have each rank: "[ann, bob]". */
export interface ClanRanks {
  recruits: string;
  corporals: string;
  sergeants: string;
  lieutenants: string;
  captains: string;
  generals: string;
}

export const CLAN_RANKS: readonly {
  readonly rank: keyof ClanRanks;
  readonly label: string;
  /** The component whose text is the list. */
  readonly frame: number;
}[] = [
  { rank: "recruits", label: "Recruit", frame: 47_997 },
  { rank: "corporals", label: "Corporal", frame: 47_996 },
  { rank: "sergeants", label: "Sergeant", frame: 47_995 },
  { rank: "lieutenants", label: "Lieutenant", frame: 47_994 },
  { rank: "captains", label: "Captain", frame: 47_993 },
  { rank: "generals", label: "General", frame: 47_992 },
];

/** What the server says by way of texts for components. */
export interface TextPacketState {
  clanchatOwner: string | null;
  clanMembers: string[];
  readonly clanList: string[];
  readonly ranks: ClanRanks;
  /** Whether the player's weapon has a special attack, and the energy that it takes. */
  hasSpecWeapon: boolean;
  specRequired: number;
  hasFamiliar: boolean;
  pouchId: number;
  menuOpen: boolean;
  resting: boolean;
  otherPlayerId: number;
  /** In milliseconds. */
  slayerTaskUpdateTime: number;
}

export const newTextPacketState = (): TextPacketState => ({
  clanchatOwner: null,
  clanMembers: [],
  clanList: Array<string>(CLAN_LIST_LENGTH).fill(""),
  ranks: {
    recruits: "",
    corporals: "",
    sergeants: "",
    lieutenants: "",
    captains: "",
    generals: "",
  },
  hasSpecWeapon: false,
  specRequired: 0,
  hasFamiliar: false,
  pouchId: -1,
  menuOpen: false,
  resting: false,
  otherPlayerId: 0,
  slayerTaskUpdateTime: 0,
});
