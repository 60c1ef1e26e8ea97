// How this page answers the player's input in the game: the stages of the input pass.
import type { ContentContext } from "../../src/app/contentStages";
import { isOnQuestion } from "../../src/ui/chat/chatArea";
import { type InventoryHover, newInventoryHover } from "../../src/ui/menu/inventoryProcess";
import { buildWorldMenu } from "../../src/ui/menu/worldMenu";
import { processDragRelease } from "../../src/ui/pointer/dragRelease";
import type { InteractionStages, InteractionState } from "../../src/ui/pointer/interactionPass";
import { type HoverState, newHoverState } from "../../src/ui/pointer/interfaceHitTest";
import {
  type MenuClickState,
  newMenuClickState,
  processMenuClick,
} from "../../src/ui/pointer/menuClick";
import {
  type MenuBuilders,
  newRightClickState,
  type RightClickState,
} from "../../src/ui/pointer/rightClick";
import type { Complete } from "../complete";
import type { Host } from "../host";
import { chromeClick } from "../phone/chrome";
import { isForAnswer } from "../phone/textFields";
import { alertMouse } from "./alerts";
import { updateCamera } from "./cameraState";
import { channelClick, chatMenuBuilders, quickChatClick } from "./chatPointer";
import { chromeMenuBuilders, mapHovers, tabClick } from "./chromePointer";
import { type InputGuard, inputGuard } from "./inputGuard";
import { type PointerContext, pointerContext } from "./pointerContext";
import { scriptReporter } from "./scripts";
import { newTypedInput, type TypedInput, typing } from "./typing";
import { walking } from "./walking";
import { worldMenuContext } from "./worldLookup";

/** What the pointer is over, and what it drags. */
export interface Interaction {
  readonly hover: HoverState;
  readonly areas: RightClickState;
  readonly inventoryHover: InventoryHover;
  /**
   * The state of the pass holds this same object, so it has to be changed in place and not
   * replaced.
   */
  readonly drag: MenuClickState;
  readonly typed: TypedInput;
}

/**
 * Each call makes new objects, so nothing hovered, dragged or typed is shared between two results.
 */
export const newInteraction = (): Interaction => ({
  hover: newHoverState(),
  areas: newRightClickState(),
  inventoryHover: newInventoryHover(),
  drag: newMenuClickState(),
  typed: newTypedInput(),
});

/** Made once for each game. */
export function interactionPass(host: Host): NonNullable<ContentContext["processInteraction"]> {
  // One guard serves both the stages and the menu builders. The builders have to exist before the
  // pointer's context, which takes them in, and the stages need that context.
  const guard = inputGuard(host);
  const context = pointerContext(host, menuBuilders(host, guard));
  const reportScript = scriptReporter(host);
  return {
    state: interactionState(host),
    stages: interactionStages(host, context, guard),
    // Not wrapped in the guard, so the guard's check for a login doesn't hold the queue back.
    // Scripts have a reporter of their own.
    runHooks: () => host.scripts.hooks.executeQueue(reportScript),
  };
}

/**
 * Passes on the owners' objects themselves, so the stages see changes made in them and can make
 * their own.
 */
function interactionState(host: Host): InteractionState {
  const { chatView, input, interaction, maps, menu, worldDraw } = host;
  return {
    chatView,
    menu,
    mouse: input.mouse,
    scroll: input.scrollDrag,
    drag: interaction.drag,
    picking: worldDraw.picking,
    // A getter, since a copied boolean would keep saying what was true when the pass was made.
    get mapsReady() {
      return maps.ready;
    },
  };
}

/**
 * Wraps each stage so that an error is reported and the next stage still has its turn. When nobody
 * is logged in, a stage doesn't run at all and its fallback is returned: true for a click and for
 * a tap on a phone's button, undefined for the others. The guard calls what it is given as a bare
 * function, so none of these functions may rely on this.
 */
function interactionStages(
  host: Host,
  context: PointerContext,
  guard: InputGuard,
): InteractionStages {
  const { menu, phone, screen, ui } = host;
  const { sampled } = host.input.mouse;
  // Tells whether the pointer is on a question in the chat, in which case the menu's click
  // handling is skipped and the stage answers false. Away from a phone this needs a closed menu:
  // an open one may lie over the question, and the click then belongs to its rows. It is asked at
  // each click, since the menu and the pointer change.
  const isAnswering = () =>
    phone
      ? isForAnswer(host, sampled)
      : !menu.open && isOnQuestion({ layout: screen.layout, phone: null }, ui, sampled);
  // Made once here, outside the guard, so an error in making them is not caught and stops the
  // whole pass from being made. Only their later calls are guarded.
  const hovers = mapHovers(host);
  const walks = walking(host);
  return {
    dragRelease: guard("the end of a drag", () => processDragRelease(context)),
    clickedTile: guard("a walk", walks.toClickedTile),
    // A click whose action has failed is used up as well.
    menuClick: guard("a click", () => !isAnswering() && processMenuClick(context), true),
    minimapClick: guard("a click on the minimap", walks.onMinimap),
    ...(phone
      ? { mobileChrome: guard("a tap on a button", chromeClick(host, phone), true) }
      : { tabAreaClick: guard("a click on a side tab", tabClick(host)) }),
    chatModeClick: guard("a click under the chat box", channelClick(host)),
    minimapHovers: guard("the run orb", hovers.minimapHovers),
    mapAreaMouse: guard("the light on the orbs", hovers.mapAreaMouse),
    quickChatArea: guard("quick chat", quickChatClick(host)),
    updateCamera: guard("the camera", () => updateCamera(host)),
    manageTextInput: guard("what was typed", typing(host)),
    rightClick: guard("the menu", context.rebuildMenu),
    wheelTeleport: guard("the wheel", walks.teleportByWheel),
  } satisfies Complete<InteractionStages, "mobileChrome" | "tabAreaClick">;
}

/** Who has rows for the menu besides the interfaces. */
function menuBuilders(host: Host, guard: InputGuard): MenuBuilders {
  // The contexts and builders are made once and used again for each menu.
  const world = worldMenuContext(host);
  const chat = chatMenuBuilders(host);
  const chrome = chromeMenuBuilders(host);
  // Each builder has its own guard, although the stage that rebuilds the menu is guarded too. An
  // error caught only out there would end the whole rebuild; caught here, it costs the rows of one
  // builder. If the world's rows fail, for example, those of the chat can still be added.
  return {
    buildWorldMenu: guard("the menu of the world", () => buildWorldMenu(world)),
    buildSplitPrivateChatMenu: guard(
      "the menu of private messages",
      chat.buildSplitPrivateChatMenu,
    ),
    buildChatAreaMenu: guard("the menu of the chat", chat.buildChatAreaMenu),
    buildTypedLineMenu: guard("the menu of the chat's last line", chat.buildTypedLineMenu),
    rightClickChatButtons: guard("the menu of the channels", chat.rightClickChatButtons),
    rightClickMapArea: guard("the menu beside the minimap", chrome.rightClickMapArea),
    processTabAreaHovers: guard("the menu of the side tabs", chrome.processTabAreaHovers),
    insertMinimapOrbMenus: guard("the menu of the pouch", chrome.insertMinimapOrbMenus),
    processAlertMouse: guard("the box of an announcement", alertMouse(host)),
  } satisfies Complete<MenuBuilders>;
}
