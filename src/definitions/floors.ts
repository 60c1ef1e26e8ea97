// What covers the ground: underlays, whose colours blend with those around, and overlays, shaped patches
// of a colour or a texture on top.
import type { ByteBuf } from "../io/ByteBuf";
import {
  CONFIG_VN,
  type ConfigSource,
  GROUP_OVERLAY,
  GROUP_UNDERLAY,
  middleFile,
} from "./ConfigSource";
import { rgbToOverlayHsl, rgbToUnderlayHsl } from "./hsl";
import { readFields, unusedFields } from "./recordFields";

export class FloorUnderlay {
  color = 0;
  hue = 0;
  saturation = 0;
  lightness = 0;
  chroma = 0;
  varn = false;

  static decode(bytes: Uint8Array): FloorUnderlay {
    const floor = readFields(new FloorUnderlay(), bytes, readUnderlayField);
    floor.post();
    return floor;
  }

  /** Settles what follows from the colour. */
  post(): void {
    const { hue, saturation, lightness, chroma } = rgbToUnderlayHsl(this.color);
    this.hue = hue;
    this.saturation = saturation;
    this.lightness = lightness;
    this.chroma = chroma;
  }
}

function readUnderlayField(floor: FloorUnderlay, buf: ByteBuf, field: number): void {
  if (field === 1) floor.color = buf.readUMedium();
  else if (field === 2 || field === 3) buf.pos += 2;
}

export class FloorOverlay {
  /** Magenta is left unpainted. */
  color = 0;
  texture = -1;
  /** The colour on the minimap, -1 for none of its own. */
  secondaryRgb = -1;
  hue = 0;
  saturation = 0;
  lightness = 0;
  secondaryHue = 0;
  secondarySaturation = 0;
  secondaryLightness = 0;
  varn = false;

  static decode(bytes: Uint8Array): FloorOverlay {
    const floor = readFields(new FloorOverlay(), bytes, readOverlayField);
    floor.post();
    return floor;
  }

  /** Settles what follows from the colours. */
  post(): void {
    if (this.secondaryRgb !== -1) {
      const secondary = rgbToOverlayHsl(this.secondaryRgb);
      this.secondaryHue = secondary.hue;
      this.secondarySaturation = secondary.saturation;
      this.secondaryLightness = secondary.lightness;
    }
    const { hue, saturation, lightness } = rgbToOverlayHsl(this.color);
    this.hue = hue;
    this.saturation = saturation;
    this.lightness = lightness;
  }
}

const UNUSED_IN_OVERLAY = unusedFields({ 1: [11, 14, 16], 2: [3, 9], 3: [13] });

function readOverlayField(floor: FloorOverlay, buf: ByteBuf, field: number): void {
  if (field === 1) floor.color = buf.readUMedium();
  else if (field === 2) floor.texture = buf.readUByte();
  else if (field === 7) floor.secondaryRgb = buf.readUMedium();
  else buf.pos += UNUSED_IN_OVERLAY[field];
}

/** How many of each the older build of the middle editions has. */
interface FloorCounts {
  readonly underlayHm2: number;
  readonly overlayHm2: number;
}

type Floor = FloorUnderlay | FloorOverlay;

/** The floors of one kind. */
class FloorKind<T extends Floor> {
  private readonly vintage = new Map<number, T>();
  private readonly middle = new Map<number, T>();
  private readonly source: ConfigSource;
  private readonly group: number;
  private readonly olderCount: number;
  private readonly decode: (bytes: Uint8Array) => T;

  constructor(
    source: ConfigSource,
    group: number,
    olderCount: number,
    decode: (bytes: Uint8Array) => T,
  ) {
    this.source = source;
    this.group = group;
    this.olderCount = olderCount;
    this.decode = decode;
  }

  get(id: number, hm2: boolean): T {
    return hm2 ? this.middleFloor(id) : this.vintageFloor(id);
  }

  /** What the vintage edition lacks comes from the middle ones. */
  private vintageFloor(id: number): T {
    const held = this.vintage.get(id);
    if (held) return held;
    const bytes = this.source.file(CONFIG_VN, this.group, id);
    if (!bytes) return this.middleFloor(id);
    const floor = this.decode(bytes);
    floor.varn = true;
    this.vintage.set(id, floor);
    return floor;
  }

  private middleFloor(id: number): T {
    const held = this.middle.get(id);
    if (held) return held;
    const { bytes } = middleFile(this.source, this.group, id, this.olderCount);
    const floor = this.decode(bytes ?? EMPTY_RECORD);
    this.middle.set(id, floor);
    return floor;
  }
}

const EMPTY_RECORD = new Uint8Array(0);

/** Floors by id, of vintage map squares or of those of the middle editions (`hm2`). */
export class FloorCache {
  private readonly underlays: FloorKind<FloorUnderlay>;
  private readonly overlays: FloorKind<FloorOverlay>;

  constructor(source: ConfigSource, { underlayHm2, overlayHm2 }: FloorCounts) {
    this.underlays = new FloorKind(source, GROUP_UNDERLAY, underlayHm2, FloorUnderlay.decode);
    this.overlays = new FloorKind(source, GROUP_OVERLAY, overlayHm2, FloorOverlay.decode);
  }

  underlay(id: number, hm2: boolean): FloorUnderlay {
    return this.underlays.get(id, hm2);
  }

  overlay(id: number, hm2: boolean): FloorOverlay {
    return this.overlays.get(id, hm2);
  }
}
