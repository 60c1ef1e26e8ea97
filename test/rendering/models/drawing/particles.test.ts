/*
 * Follows particles from birth through tick to death, and checks that marked vertices of a
 * projected model give them off. Chance is passed in as a function, so fixed numbers make the
 * results exact. Particles reach the test through the addParticle of a sink in the render context.
 */
import { describe, expect, test } from "vitest";
import { ModelProjector } from "../../../../src/rendering/models/drawing/ModelProjector";
import {
  definitionForParticleId,
  newParticle,
  type Particle,
  tick,
} from "../../../../src/rendering/models/drawing/particles";
import { contextOf, litModel, project } from "../../projection";

const MIDDLE = () => 0.5;
const born = (id: number): Particle => {
  const definition = definitionForParticleId(id);
  if (!definition) throw new Error(`no particle ${id}`);
  return newParticle(definition, { x: 0, y: 0, z: 0 }, 0, MIDDLE);
};

describe("a particle's life", () => {
  test.each([
    [0, 19, { size: 0.0342, alpha: 0.0524, color: 0xffffff, y: -18 }],
    [26, 15, { size: 0.92, alpha: 0.067, color: 0xff0800 + 14 * 0x900, y: 14 * 10 }],
    [27, 40, { size: 0.0375, alpha: 0.0525, color: 0, y: -39 }],
  ])("of kind %i ends after %i frames", (id, lifeSpan, last) => {
    const particle = born(id);
    // One tick fewer than the life span, so the particle is in its last living frame. Kind 26
    // moves by 10 each time and is at 140 after 14 ticks. One more tick ends it.
    for (let frame = 1; frame < lifeSpan; frame++) tick(particle);
    const { dead, size, alpha, color, position } = particle;
    expect(dead).toBe(false);
    expect(size).toBeCloseTo(last.size, 3);
    expect(alpha).toBeCloseTo(last.alpha, 3);
    expect([color, position]).toEqual([last.color, { x: 0, y: last.y, z: 0 }]);
    tick(particle);
    expect(particle.dead).toBe(true);
  });

  test("opacity never quite reaches nothing", () => {
    const particle = { ...born(0), alpha: 0.001 };
    tick(particle);
    // The floor is kept in single precision, so it differs slightly from a plain 0.025.
    expect(particle.alpha).toBe(Math.fround(0.025));
  });
});

describe("marked vertices give off particles where the model stands in the world", () => {
  const corners = [
    [10, 0, 0],
    [0, -40, 0],
    [0, 0, 30],
  ] as const;
  // A mark is the particle's id plus one, which leaves 0 for none; the third vertex gives off
  // particle 0.
  const model = litModel(corners, [[0, 1, 2]], {
    renderPriorities: Int8Array.of(10),
    verticesParticle: Int32Array.of(0, 0, 1),
  });
  const spawned = (chance: number, show = project) => {
    const particles: Particle[] = [];
    const sink = {
      addParticle: (particle: Particle) => particles.push(particle),
      random: () => chance,
    };
    const context = contextOf({ cameraX: 1000, cameraY: 2000, cameraZ: -300, particles: sink });
    show(new ModelProjector(), model, context, [5, 6, 500], { orientation: 512 });
    return particles.map(({ position, definition }) => [position, definition.startColor]);
  };

  test("one in so many frames", () => {
    // A quarter of a turn takes what lies to the north to the east.
    const position = { x: 1000 + 5 + 29, y: -300 + 6, z: 2000 + 500 };
    // The turn brings 30 down to 29 in whole numbers. Height counts from cameraZ and depth from
    // cameraY. The limit for a birth lies between 0.16 and 0.17, about one frame in six.
    expect(spawned(0.16)).toEqual([[position, 0xffffff]]);
    expect(spawned(0.17)).toEqual([]);
  });

  test("but not in interfaces, which have no such place", () => {
    const show: typeof project = (projector, shown, context) => {
      projector.renderSingle(shown, context, 0, 0, 0, 0, 0, 500);
      // Shows that the face was drawn, so the lack of particles isn't due to a model left out.
      expect(projector.drawOrderCount).toBe(1);
      return { drawn: true, clipped: false, large: false, overflowed: false };
    };
    // A chance of 0 is below the limit that gives a particle in the scene.
    expect(spawned(0, show)).toEqual([]);
  });
});
