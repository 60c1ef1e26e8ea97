/*
 * Leaves two things behind from before a lost connection, a dialogue that waits for the server and
 * a drag in progress, and checks that detach clears both. Had the first remained, the dialogue
 * would go on waiting for an answer to the old connection.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { Menu } from "../../src/ui/menu/menu";
import { DragSurface } from "../../src/ui/pointer/menuClick";
import { World } from "../../src/world/World";
import { newInteraction } from "../../web/wiring/interaction";
import { reconnectStages } from "../../web/wiring/sessionEnd";

test("who gets back into the game can go on with a dialogue, and drops nothing that he held before", () => {
  const ui = newUiRootState();
  const interaction = newInteraction();
  ui.stack.awaitingServer = true;
  interaction.drag.activeInterfaceType = DragSurface.Other;
  const world = new World();
  reconnectStages({ interaction, login: null, menu: new Menu(), ui, world }).detach();
  expect(ui.stack.awaitingServer).toBe(false);
  expect(interaction.drag.activeInterfaceType).toBe(DragSurface.None);
});
