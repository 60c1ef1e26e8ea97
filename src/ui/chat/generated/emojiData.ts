export interface EmojiData {
  /** What players type between colons: letters, digits and underscores. */
  readonly name: string;
  /** The picture among the page's emoji, without its extension. */
  readonly file: string;
  /** A GIF; the others are PNG files. */
  readonly animated: boolean;
}

const emoji = (name: string, file: string, animated = true): EmojiData => ({
  name,
  file,
  animated,
});

export const EMOJI_DATA: readonly EmojiData[] = [
  emoji("fire", "fire"),
  emoji("money", "money"),
  emoji("sad", "sad"),
  emoji("trash", "trash"),
  emoji("ban", "ban"),
  emoji("mods", "mods"),
  emoji("noob", "noob"),
  emoji("dance", "dance"),
  emoji("smile", "smile"),
  emoji("laugh", "laugh"),
  emoji("cry", "face_cry"),
  emoji("angry", "face_angry"),
  emoji("wink", "face_wink"),
  emoji("cool", "face_cool"),
  emoji("think", "face_think"),
  emoji("sleep", "face_sleep"),
  emoji("eyes", "face_eyes"),
  emoji("heart", "thing_heart"),
  emoji("star", "thing_star"),
  emoji("skull", "thing_skull"),
  emoji("sword", "thing_sword"),
  emoji("shield", "thing_shield", false),
  emoji("crown", "thing_crown"),
  emoji("coin", "thing_coin"),
  emoji("gem", "thing_gem"),
  emoji("potion", "thing_potion"),
  emoji("fish", "thing_fish"),
  emoji("tree", "thing_tree", false),
  emoji("rock", "thing_rock", false),
  emoji("bone", "thing_bone", false),
  emoji("cake", "thing_cake"),
  emoji("gift", "thing_gift"),
  emoji("party", "thing_party"),
  emoji("clap", "hand_clap"),
  emoji("wave", "hand_wave"),
  emoji("hello", "hand_hello"),
  emoji("YES", "hand_yes", false),
  emoji("NO", "hand_no", false),
];

export interface RankIconFile {
  readonly rights: number;
  /** The picture among the page's rank icons, without its extension; null for `spriteId`. */
  readonly file: string | null;
  /** A GIF; the others are PNG files. */
  readonly animated: boolean;
  /** In the cache's first sprite store, -1 for an icon with a file. */
  readonly spriteId: number;
}

const rankIcon = (rights: number, file: string, animated = true): RankIconFile => ({
  rights,
  file,
  animated,
  spriteId: -1,
});

export const RANK_ICON_FILES: readonly RankIconFile[] = [
  rankIcon(5, "10_donator"),
  rankIcon(6, "50_super"),
  rankIcon(7, "100_extreme"),
  rankIcon(8, "250_legendary"),
  rankIcon(9, "1000_ultimate"),
  rankIcon(12, "2000_vip"),
  rankIcon(14, "5000_deluxe"),
  rankIcon(15, "10000_uber"),
  rankIcon(11, "streamer", false),
  rankIcon(10, "support"),
  rankIcon(1, "mod"),
  rankIcon(2, "admin"),
  rankIcon(13, "manager"),
  rankIcon(4, "dev", false),
  rankIcon(16, "co-owner"),
  rankIcon(3, "owner"),
  rankIcon(17, "black"),
  { rights: 18, file: null, animated: false, spriteId: 1892 },
];
