/*
 * Tests whether publicChat lets a line through to the chat box and leaves it above the speaker's
 * head.
 */
import { expect, test } from "vitest";
import { newUiRootState } from "../../src/app/uiRoot";
import { Player } from "../../src/entities/Player";
import { nameToLong } from "../../src/io/base37";
import { newChatViewState } from "../../src/ui/chat/chatView";
import { World } from "../../src/world/World";
import { publicChat } from "../../web/wiring/chatBox";

test("what an ignored player says is neither in the chat box nor above his head", () => {
  const ui = newUiRootState();
  const world = new World();
  const hear = publicChat({ chatView: newChatViewState(), ui, world });
  const says = (name: string, rights: number, speaker = new Player()) => {
    // The text is already above the head before hear runs, so null afterwards means that hear
    // removed it.
    Object.assign(speaker, { name, visible: true, chatText: "Hello" });
    hear(speaker, "Hello", false, rights, 0);
    return speaker.chatText;
  };
  ui.social.ignoreListAsLongs[ui.social.ignoreCount++] = nameToLong("Bob");
  expect(says("Bob", 0)).toBeNull();
  expect(ui.chat.messages[0]).toBeNull();
  // Bob is still on the ignore list, but rights of 2 get him heard. The local player is heard as
  // well.
  expect(says("Bob", 2)).toBe("Hello");
  expect(says("Ann", 0)).toBe("Hello");
  expect(says("Me", 0, world.localPlayer)).toBe("Hello");
});
