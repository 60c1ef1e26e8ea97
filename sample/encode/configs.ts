// The records of the config archives: runs of numbered fields, ended by 0. A record names only what
// differs from the client's defaults.
import { ByteWriter } from "./ByteWriter";

const END = 0;

/** The ground's colour, blended with that of the tiles around. */
export const underlay = (rgb: number): Uint8Array =>
  new ByteWriter().byte(1).medium(rgb).byte(END).toBytes();

/** A floor laid over the ground: a path, a pond. */
export interface Overlay {
  /** On maps, and on the ground unless it has a texture. */
  readonly rgb: number;
  /** One of the client's first 51. */
  readonly texture?: number;
}

export function overlay({ rgb, texture }: Overlay): Uint8Array {
  const record = new ByteWriter();
  // Maps know no texture's colour.
  if (texture === undefined) record.byte(1).medium(rgb);
  else record.byte(2).byte(texture).byte(7).medium(rgb);
  return record.byte(END).toBytes();
}

/** A thing placed on the map. */
export interface Loc {
  readonly name?: string;
  readonly model: number;
  /** The types of placement that show the model; unless given, that of things standing freely. */
  readonly shapes?: readonly number[];
  /** In tiles; one by one unless given. */
  readonly size?: readonly [width: number, depth: number];
  /** What a player can do with it, the first being what a click does. */
  readonly options?: readonly string[];
  /** Whether one can walk through it. */
  readonly passable?: boolean;
  /** Whether its model follows the slope of the ground. */
  readonly onSlope?: boolean;
  /** Else the ground around it gets darker. */
  readonly shadeless?: boolean;
  /** The animation that it plays all the time. */
  readonly animation?: number;
  /** How the minimap shows it; only in the vintage edition. */
  readonly mapPicture?: number;
  /** A sign on the minimap for what can be done here; only things that lie on the ground have one. */
  readonly mapSign?: number;
}

export const STANDING = 10;

export function loc(thing: Loc, edition: "vintage" | "middle" = "vintage"): Uint8Array {
  const { name, model, shapes = [STANDING], size, options = [], passable, onSlope } = thing;
  const { shadeless, animation, mapPicture, mapSign } = thing;
  const record = new ByteWriter().byte(1).byte(shapes.length);
  for (const shape of shapes) {
    if (edition === "vintage") record.short(model).byte(shape);
    else record.byte(shape).byte(1).short(model);
  }
  if (name !== undefined) record.byte(2).textNul(name);
  if (size) record.byte(14).byte(size[0]).byte(15).byte(size[1]);
  if (passable) record.byte(17);
  if (onSlope) record.byte(21);
  if (shadeless) record.byte(64);
  if (animation !== undefined) record.byte(24).short(animation);
  if (edition === "vintage") {
    if (mapPicture !== undefined) record.byte(68).short(mapPicture);
    if (mapSign !== undefined) record.byte(82).short(mapSign);
  }
  options.forEach((option, at) => {
    record.byte(30 + at).textNul(option);
  });
  return record.byte(END).toBytes();
}

export interface Animation {
  /** The group of the frames' archive. */
  readonly group: number;
  /** Which of its files are shown, one after the other; a number stands for so many from the first. */
  readonly frames: number | readonly number[];
  /** How many ticks each frame is shown. */
  readonly delay: number | readonly number[];
  /** Ends after the last frame; else it begins again. */
  readonly once?: boolean;
  /** The joints, in their order, that go on with what the body did before. */
  readonly leaves?: readonly number[];
}

export function animation({ group, frames, delay, once, leaves }: Animation): Uint8Array {
  const files = typeof frames === "number" ? Array.from({ length: frames }, (_, at) => at) : frames;
  const record = new ByteWriter().byte(1).short(files.length);
  files.forEach((_, at) => {
    record.short(typeof delay === "number" ? delay : delay[at]);
  });
  for (const file of files) record.short(file);
  for (const _ of files) record.short(group);
  if (!once) record.byte(2).short(files.length);
  if (leaves) record.byte(3).byte(leaves.length).bytes(leaves);
  return record.byte(END).toBytes();
}

/** An animation by bones, of the vintage edition. */
export interface BoneAnimation {
  /** Where the archive of frames has it. */
  readonly group: number;
  readonly file: number;
  readonly ticks: number;
  /** Ends after its ticks; else it begins again. */
  readonly once?: boolean;
  /** The bones that go on with what the body did before. */
  readonly leaves?: readonly number[];
}

export function boneAnimation({ group, file, ticks, once, leaves }: BoneAnimation): Uint8Array {
  const record = new ByteWriter().byte(13).short(group).short(file).byte(15).short(0).short(ticks);
  if (!once) record.byte(2).short(ticks);
  if (leaves) record.byte(3).byte(leaves.length).bytes(leaves);
  return record.byte(END).toBytes();
}
