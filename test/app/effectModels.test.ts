/*
 * Checks how projectiles and area graphics get their models, and how long those are shared.
 * `setUp` builds `EffectModels` over a source in which a model's first colour tells which file it
 * came from, so the tests read the choice of file off the colour. `renderable` answers null or a
 * function, and it is calling that function which yields the model.
 */
import { expect, test, vi } from "vitest";
import { type EffectModelSource, EffectModels } from "../../src/app/EffectModels";
import { ItemDefinition } from "../../src/definitions/item";
import { SpotAnimationModelCache } from "../../src/definitions/models/spotAnimationModel";
import { SpotAnimationDefinition } from "../../src/definitions/spotAnimation";
import type { Model } from "../../src/rendering/models/model";
import { type AreaGraphic, NEW_PROJECTILE_MOTION, type Projectile } from "../../src/world/effects";
import { partOf } from "../entities/bodyParts";

const MISSING = 404;
const DAMAGED = 500;

/**
 * Stands for a projectile in flight that shows spot animation 30 and no item; a test names just
 * the fields it is about.
 */
const flying = (changes: Partial<Projectile>): Projectile => ({
  ...NEW_PROJECTILE_MOTION,
  plane: 0,
  x: 0,
  y: 0,
  height: 0,
  targetX: 0,
  targetY: 0,
  targetHeight: 0,
  lockOn: 0,
  spotAnimId: 30,
  itemId: -1,
  varn: true,
  startTick: 0,
  arriveTick: 9,
  slopeHeight: 0,
  radius: 0,
  endHeight: 0,
  recolour: -1,
  scale: 128,
  rotationSpeedX: 0,
  rotationSpeedY: 0,
  rotationSpeedZ: 0,
  ...changes,
});
const playing = (changes: Partial<AreaGraphic>): AreaGraphic => ({
  plane: 0,
  x: 0,
  y: 0,
  height: 0,
  spotAnimId: 30,
  startTick: 0,
  varn: true,
  scale: 128,
  rotation: 0,
  startFrame: 0,
  flow: 0,
  duration: 0,
  expired: false,
  ...changes,
});

/** Models are of the colour of their file's number. */
function setUp() {
  // The mesh differs by format, so a colour of 30 or 31 tells which format an effect asked for.
  const definition = vi.fn((id: number, newFormat: boolean) =>
    Object.assign(new SpotAnimationDefinition(), {
      id,
      mesh: id + (newFormat ? 1 : 0),
      varnic: !newFormat,
    }),
  );
  const fetch = (file: number): Model | null => {
    // A triangle that points at vertex 99 makes a model that can be fetched but not prepared.
    if (file === DAMAGED) return { ...partOf(file), trianglesX: Int32Array.of(99) };
    return file === MISSING ? null : partOf(file);
  };
  const report = vi.fn();
  const source: EffectModelSource = {
    spots: { definition, ports: { fetch }, cache: new SpotAnimationModelCache() },
    item: () => new ItemDefinition(),
    itemModel: (id) => fetch(id),
    report,
  };
  return { definition, report, models: new EffectModels(source) };
}
const colourOf = (model: Model | null | undefined) => model?.colours?.[0];

test("a thrown item is no spot animation", () => {
  const { definition, models } = setUp();
  // The call is optional because a missing model may give no function at all; `colourOf` turns
  // that into undefined.
  const show = (itemId: number) => models.renderable(flying({ itemId, spotAnimId: -1 }))?.();
  expect([show(60), show(MISSING)].map(colourOf)).toEqual([60, undefined]);
  expect(definition).not.toHaveBeenCalled();
});

test("effects that look alike share a model for a frame", () => {
  const { models } = setUp();
  const effects = [
    ...[flying({}), flying({ rotationX: 5 }), flying({ recolour: 8 }), flying({ itemId: 60 })],
    ...[flying({ varn: false }), playing({}), playing({ rotation: 1 }), playing({ scale: 64 })],
  ];
  // Each effect is copied first, so sharing has to come from equal values and not from the same
  // object.
  const show = () => effects.map((effect) => models.renderable({ ...effect })?.());
  const shown = show();
  // The eight effects differ in one respect each, rotation or scale for example, and get eight
  // models even where the colour is the same.
  expect(new Set(shown).size).toBe(effects.length);
  // The fifth has varn false and takes the new format, hence 30 + 1 = 31; recolour 8 and item 60
  // replace the colour of file 30.
  expect(shown.map(colourOf)).toEqual([30, 30, 8, 60, 31, 30, 30, 30]);
  show().forEach((model, at) => {
    expect(model).toBe(shown[at]);
  });
  models.nextFrame();
  // The same effect in the next frame gets a new model, so a model must not be held beyond its
  // frame.
  expect(show()[0]).not.toBe(shown[0]);
});

test("one that is missing or damaged costs itself its picture", () => {
  const { models, report } = setUp();
  expect(models.renderable(playing({ spotAnimId: MISSING }))).toBeNull();
  expect(report).not.toHaveBeenCalled();
  const damaged = models.renderable(playing({ spotAnimId: DAMAGED }));
  // Damage shows only when the model is made, so a function is returned here; the second call
  // gives null again without a second report.
  expect([damaged?.(), damaged?.()]).toEqual([null, null]);
  expect(report).toHaveBeenCalledOnce();
});
