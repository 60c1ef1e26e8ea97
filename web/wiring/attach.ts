// Turns a login's session into the running game.
import { type ContentContext, contentStages } from "../../src/app/contentStages";
import { entityTickContext } from "../../src/app/entityTick";
import type { HostContentContext } from "../../src/app/hostContent";
import { VestrelClient } from "../../src/client/VestrelClient";
import { LOGIN_RECONNECT, type LoginSession } from "../../src/protocol/LoginClient";
import { resetDesign } from "../../src/ui/player/characterDesign";
import { isAsked } from "../../src/ui/state/prompts";
import { HINT_NONE } from "../../src/world/hintTarget";
import type { InboundContext } from "../../src/world/packets/inboundContext";
import type { Complete } from "../complete";
import { timePass } from "../frameTiming";
import type { Games } from "../games";
import { accountOf, restoreGoals } from "../goalKeeping";
import type { Host } from "../host";
import { status } from "../page";
import { playerStorage } from "../playerFiles";
import { takeCameraBack } from "./cameraState";
import { publicChat } from "./chatBox";
import { interactionPass } from "./interaction";
import { interfacePackets } from "./interfaceHandlers";
import { regionLoader } from "./maps";
import { attachScripts } from "./scripts";
import { isLoggingOut, logoutStages, reconnectStages } from "./sessionEnd";
import { widgetLookup } from "./widgetLookup";

/**
 * Takes the player into the waiting game, or back into the one that he has just lost. When this throws, the
 * login has failed and its connection is closed.
 */
export function enterGame(games: Games, session: LoginSession): void {
  const { code, rights } = session;
  status(`logged in (code ${code}, rights ${rights}) — attaching the client`);
  // The server may have ended the lost game in the meantime, and begun a new one.
  if (games.host.game.client && code !== LOGIN_RECONNECT) games.next();
  const account = accountOf(games.page);
  games.chat.restore(games.host, account);
  if (!games.host.game.client) restoreGoals(playerStorage(), account, games.host.ui.goals);
  attachSession(games.host, session);
}

function attachSession(host: Host, { cipher, connection, rights }: LoginSession): void {
  const { definitions, game, input, ui } = host;
  if (rights !== null) ui.session.rights = rights;
  // Of a lost game: the server points anew at what matters, and an answer that got lost must not be awaited.
  ui.hintTarget.type = HINT_NONE;
  ui.stack.awaitingServer = false;
  // Nor does anybody give back a camera whose release got lost.
  takeCameraBack(host);
  const begins = !game.client;
  // The server may have taken back its question: an answer typed meanwhile would be said aloud.
  if (isAsked(ui)) input.keys.discardChars();
  if (begins) resetDesign(ui.design, definitions.identityKit);

  const client = game.client ?? newClient(host);
  client.attachSession({
    send: (bytes) => connection.write(bytes),
    connected: () => connection.writable,
    inCipher: cipher.in,
    outCipher: cipher.out,
    close: () => connection.close(),
  });
  game.client = client;
  game.connection = connection;
  if (begins) attachScripts(host);
  // The attach discards what the client has received before, so the pipe comes after it.
  connection.pipe((chunk) => {
    // A lost connection may find its voice again; its opcodes are masked with another key.
    if (game.connection === connection) client.receive(chunk);
  });
}

function newClient(host: Host): VestrelClient {
  const { world, maps, entities, input, definitions, reportPacketError, running } = host;
  const { npcDefinition, objectDefinition, itemDefinition } = definitions;
  const client = new VestrelClient({
    world,
    definitions: {
      npcDefinition,
      objectDefinition,
      itemDefinition,
      evictPlayerModel: (uid) => entities.playerModels.remove(uid),
      onRegionLoad: regionLoader(host),
      locRender: maps.locRenderPorts(),
      locModelReady: (id, dataType) => maps.locModelReady(id, dataType),
      sceneLoaded() {
        if (maps.ready) running.openSceneTicks++;
        return maps.ready;
      },
      spawnGroundItem: (plane, x, y) => maps.spawnGroundItem(plane, x, y),
      onPublicChat: publicChat(host),
    } satisfies Complete<InboundContext, "world" | "onPlayerLocTransform">,
    ui: interfacePackets(host),
    input,
    content: contentStages({
      beforePackets: { ui: host.ui },
      spinAnimations: { state: host.ui, widget: widgetLookup(host) },
      processShadow: { shadow: host.ui.shadow },
      updateEntities: entityTickContext(world, () => world.tick, definitions),
      processInteraction: interactionPass(host),
    } satisfies Complete<ContentContext, keyof HostContentContext>),
    cameraAngles: () => host.camera.angles,
    host: {
      hasFocus: () => document.hasFocus(),
      logout: logoutStages(host),
      reconnect: reconnectStages(host),
    },
    report(message, kind) {
      if (isLoggingOut(host)) status(message);
      else reportPacketError("client", message, kind);
    },
  });
  timePackets(client);
  return client;
}

function timePackets({ pump }: VestrelClient): void {
  const run = pump.pump.bind(pump);
  pump.pump = () => timePass("packets", run);
}
