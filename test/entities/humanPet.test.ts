/*
 * Sends text commands to an NPC and checks the models, items, colours and movement animations it
 * has afterwards. The body starts with models 100 to 114 in slots 0 to 14, and an item's models
 * are ten times its id, so a changed slot tells which item was put there.
 */
import { expect, it } from "vitest";
import { ItemDefinition } from "../../src/definitions/item";
import { NpcDefinition } from "../../src/definitions/npc";
import { applyHumanPetCommand } from "../../src/entities/humanPet";
import { Npc } from "../../src/entities/Npc";

const EMPTY = 99414;
const bodyModels = Array.from({ length: 15 }, (_, slot) => 100 + slot);

const item = (id: number) =>
  Object.assign(new ItemDefinition(), {
    maleModel1: id * 10,
    maleModel2: id === 5 ? -1 : id * 10 + 1,
    oldColors: [id],
    newColors: [id + 1],
  });

function dressed(...commands: string[]): Npc {
  const npc = new Npc();
  npc.setDefinition(Object.assign(new NpcDefinition(), { id: 9005, bodyModels }));
  for (const command of commands) applyHumanPetCommand(npc, command, { item });
  return npc;
}

/** The changed slots with their models. */
const changed = ({ petModels }: Npc) =>
  Object.fromEntries([...petModels].flatMap((m, slot) => (m === 100 + slot ? [] : [[slot, m]])));

// After "U:" come three movement ids, then pairs of an item and its slot. An item left without a
// slot, like the last 44, is ignored. Slot 20 puts the top in slot 4 but leaves the arms in 14
// alone.
it.each([
  ["an item", "U:808##819##824##42##0", { 0: 420 }],
  ["several items", "U:-1##-1##-1##42##0##43##7##44", { 0: 420, 7: 430 }],
  ["a top with sleeves", "U:1##1##1##42##4", { 4: 420, 14: 421 }],
  ["a top without", "U:1##1##1##5##4", { 4: 50, 14: EMPTY }],
  ["a top over the pet's own arms", "U:1##1##1##42##20", { 4: 420 }],
  ["an item where none fits", "U:1##1##1##42##12##42##-3", {}],
])("puts on %s", (_, command, models) => {
  const npc = dressed(command);
  expect(changed(npc)).toEqual(models);
  expect([npc.petDressed, npc.petModelDirty]).toEqual([true, true]);
});

it("moves as told, all or nothing", () => {
  // The second and third commands each hold one id that isn't accepted, so none of their 5s is
  // taken over.
  const npc = dressed("U:808##819##824", "U:-1##5##5", "U:x##5##5");
  expect([npc.seqStand, npc.seqWalk, npc.seqRun, ...npc.petAnims]).toEqual([
    ...[808, 819, 824, 808, 819, 824],
  ]);
  expect(dressed("U: 7x##")).toMatchObject({ seqStand: 7, seqWalk: -1, seqRun: -1 });
});

it("takes off an item but keeps its colours", () => {
  // Here 4 is the slot and the 2s are movement ids. The sleeves in slot 14 go along with the top.
  const npc = dressed("U:1##1##1##42##4", "D:0##4##2##2##2");
  expect(changed(npc)).toEqual({});
  expect([npc.petItems[4], npc.petOriColours[4], npc.petNewColours[4]]).toEqual([0, [42], [43]]);
  expect(npc.seqStand).toBe(2);
});

it("passes on requests and ignores everything else", () => {
  const requests: number[] = [];
  const onEquipRequest = (_: Npc, id: number) => requests.push(id);
  const npc = new Npc();
  // Only the number right before or after "F:" counts as a request, and a "U:" behind it dresses
  // nobody.
  for (const text of ["F:42", "1##F:U:", "F:U:", "Hello"]) {
    applyHumanPetCommand(npc, text, { onEquipRequest });
  }
  applyHumanPetCommand(npc, "F:42");
  expect([requests, npc.petDressed, npc.seqStand]).toEqual([[42, 1], false, -1]);
});
