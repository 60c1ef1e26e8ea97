// The counters of the running client, and beside them what explains why it seems to stand still.
import type { VestrelClient } from "../../src/client/VestrelClient";
import { TILE_SHIFT } from "../../src/map/sceneSize";
import { WALK_OPCODES, WalkKind } from "../../src/protocol/movement";
import { showsFullscreen } from "../../src/ui/hud/gameScreen";
import type { Host } from "../host";

const CHAT_HEAD = 6;
const PICKED_KEYS = 6;

/** Without the probes, which stand between them and the menu. */
export const runtimeReaders = (host: Host) => ({
  ...counters(host),
  ...session(host),
  ...player(host),
  gameScreen: gameScreen(host),
  ...chat(host),
  cameraZoom: Math.trunc(host.camera.zoom),
  prompt: prompt(host),
  chatInput: chatInput(host),
  chatCoveredBy: {
    backDialogId: host.ui.stack.backDialogId,
    dialogId: host.ui.stack.dialogId,
    dialoguePrompt: host.chatView.dialoguePrompt,
  },
  ...traffic(host.game.client),
  scenePick: scenePick(host),
});

/**
 * Copied number by number from `running`, so the record keeps its values while the client goes on
 * counting.
 */
function counters({ running }: Host) {
  const { lastInput } = running;
  return {
    frames: running.frames,
    ticksStarted: running.ticksStarted,
    ticksFinished: running.ticksFinished,
    logicTicks: running.logicTicks,
    framesDrawn: running.framesDrawn,
    framesPresented: running.framesPresented,
    worldDraws: running.worldDraws,
    lastInputTarget: lastInput.target,
    lastInputAt: { x: lastInput.x, y: lastInput.y },
    menuActionsRun: running.menuActions,
    lastMenuOpcode: running.lastMenuOpcode,
    lastMenuAction: running.lastMenuAction,
    prayerToggleThrows: running.failedPrayers,
    menuFramesDrawn: running.menuDraws,
  };
}

function session({ game }: Host) {
  const { client } = game;
  const pump = client?.pump;
  // -1 means that there is no client. A true 0 stays 0, since `??` replaces only null and
  // undefined.
  return {
    loopCycle: client?.loop.loopCycle ?? -1,
    packetsReceived: pump?.totalCount ?? -1,
    packetsLastTick: pump?.lastCount ?? -1,
    lastOpcode: pump?.processingPacket ?? -1,
    prevOpcode: pump?.currentPacket ?? -1,
    packetCycle: pump?.packetCycle ?? -1,
    deferredPackets: pump?.deferredCount ?? -1,
    loggedIn: client?.state.loggedIn ?? false,
    connected: client?.connected ?? false,
  };
}

function player({ ui, world }: Host) {
  const { baseX, baseY, localPlayer, players } = world;
  const { name, rights, title, x, y } = localPlayer;
  // The position appears twice: as the fine local one, and as a tile of the whole map, where base
  // 3200 and 22 whole tiles give 3222. Rights also come from two sources, the player's entity and
  // the session, so that they can be compared. Of the others, only those who are visible and have
  // a name are listed.
  return {
    playerLocalX: x,
    playerLocalY: y,
    playerTileX: baseX + (x >> TILE_SHIFT),
    playerTileY: baseY + (y >> TILE_SHIFT),
    localName: name,
    localRights: rights,
    localTitle: title,
    sessionRights: ui.session.rights,
    sessionIronman: ui.session.ironman,
    nearbyPlayers: players.flatMap((other) =>
      other?.visible && other.name
        ? [{ name: other.name, rights: other.rights, title: other.title, chat: other.chatText }]
        : [],
    ),
  };
}

/** The server asks for no tab that this client would have to wait for. */
function gameScreen({ chatPane, game, maps, running, ui, worldDraw }: Host) {
  // Without a client this falls back to the cycle last drawn, which makes `cycleTimer` below 0.
  // Otherwise that key holds the distance between the two: 1200 and 1150 give 50.
  const cycle = game.client?.timers.cycleTimer ?? worldDraw.drawnCycle;
  return {
    chatScroll: chatPane.chatScroll,
    chatContentHeight: chatPane.chatContentHeight,
    cycleTimer: cycle - worldDraw.drawnCycle,
    drawCount: running.fullscreenDraws,
    itemResultScrollPos: chatPane.itemResultScrollPos,
    welcomeScreenRaised: showsFullscreen({ stack: ui.stack, mapsReady: maps.ready }),
    serverTabRequest: -1,
    needDrawTabArea: ui.stack.needDrawTabArea,
    inputTaken: ui.stack.inputTaken,
    tabAreaAltered: ui.stack.tabAreaAltered,
  };
}

/**
 * Counts the lines that hold something, not the length of the array: "hi", "" and "yo" make 2. It
 * needs nothing but `ui`, so callers can do without a whole host.
 */
export const chatLineCount = ({ ui }: Pick<Host, "ui">): number =>
  ui.chat.messages.reduce((count, message) => count + (message ? 1 : 0), 0);

function chat(host: Host) {
  const { messages, names, types } = host.ui.chat;
  // Cut from the very start, so that a line's index here also finds its type and name in the
  // parallel arrays.
  const head = messages.slice(0, CHAT_HEAD);
  return {
    chatMessageCount: chatLineCount(host),
    chatHead: head.map((message) => message || null),
    chatHeadMeta: head.map((_, line) => ({ type: types[line], name: names[line] ?? null })),
  };
}

/** Of what the player types into a question, only the length: it may be a PIN. */
function prompt({ ui }: Host) {
  const { amountOrNameInput, friendsListAction, promptInput, promptMessage, showInput } = ui.prompt;
  // An empty message becomes null, so a reader can tell "no question" without comparing texts.
  return {
    showInput,
    promptMessage: promptMessage || null,
    promptInputLength: promptInput.length,
    inputDialogState: ui.stack.inputDialogState,
    friendsListAction,
    amountInputLength: amountOrNameInput.length,
  };
}

function chatInput({ chatView, input, interaction, ui }: Host) {
  const { typed } = interaction;
  // Kept from the last key, so these values can differ from the present ones, such as
  // `disableChatting` below. Comparing them shows whether something has changed since that key. If
  // no gates are kept, `gatesAtLastKey` has none either.
  const { lastGates: gates } = typed;
  // Follows a key through its stations: `seen` tells what was read and which branch took it,
  // `chain` how many keys were queued and consumed and how long the chat line has become. A branch
  // without an entry counts as 0.
  return {
    inputString: chatView.inputString,
    disableChatting: ui.stack.disableChatting,
    publicChatMode: ui.chatModes.publicChatMode,
    unsupported: { ...typed.unsupported },
    seen: {
      reads: typed.reads,
      chars: typed.chars,
      chatBranch: typed.routes.chat ?? 0,
      branches: { ...typed.routes },
      lastBranch: typed.lastRoute,
      gatesAtLastKey: gates && {
        openInterfaceID: gates.openInterfaceId,
        backDialogID: gates.backDialogId,
        inputDialogState: gates.inputDialogState,
        showInput: gates.showInput,
      },
    },
    chain: {
      keysQueued: input.keys.queuedChars,
      keysConsumed: input.keys.drainedChars,
      selectedInputBranch: typed.lastRoute,
      chatLength: chatView.inputString.length,
    },
  };
}

function traffic(client: VestrelClient | null) {
  // The writer goes with its session.
  const sent = client?.connected ? client.out.sentCounts : null;
  // Received packets are counted as long as there is a client, even one that has lost its
  // connection; `sent` is empty then and the walks are 0. Opcodes without a packet are left out:
  // counts of 0, 3, 0, 1 become 3 for opcode 1 and 1 for opcode 3. Walks by the world and by the
  // minimap have different opcodes, which are added up here.
  return {
    opcodes: histogram(client?.pump.opcodeCounts),
    deferredOpcodes: histogram(client?.pump.deferredCounts),
    sent: histogram(sent),
    walkPacketsSent:
      (sent?.[WALK_OPCODES[WalkKind.World]] ?? 0) + (sent?.[WALK_OPCODES[WalkKind.Minimap]] ?? 0),
  };
}

/** The counts above 0, by opcode. */
const histogram = (counts: ArrayLike<number> | null | undefined): Record<number, number> =>
  Object.fromEntries(
    Array.from(counts ?? [], (count, opcode) => [opcode, count]).filter(([, count]) => count > 0),
  );

function scenePick({ worldDraw }: Host) {
  const { picking } = worldDraw;
  const { clicked, clickScreenX, clickScreenY, clickedTileX, clickedTileY, hoverX, hoverY } =
    picking;
  const { pickedCount: picked, pickedHigh, pickedLow } = picking;
  // `picked` is the full count, while at most six keys are shown: 9 picked give 6 pairs. Each pair
  // has the low half first and then the high one, both from the same index of the two arrays.
  return {
    clicked,
    clickScreenX,
    clickScreenY,
    clickedTileX,
    clickedTileY,
    hoverX,
    hoverY,
    picked,
    pickedKeys: Array.from({ length: Math.min(picked, PICKED_KEYS) }, (_, key) => [
      pickedLow[key] ?? 0,
      pickedHigh[key] ?? 0,
    ]),
  };
}
