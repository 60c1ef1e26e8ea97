// Turns a login's session into the running game.
import { contentStages } from "../../src/app/contentStages";
import { entityTickContext } from "../../src/app/entityTick";
import { uiContext } from "../../src/app/uiContext";
import { VestrelClient } from "../../src/core/VestrelClient";
import type { LoginSession } from "../../src/protocol/LoginClient";
import { resetDesign } from "../../src/ui/characterDesign";
import { clearHintTarget } from "../../src/world/hintTarget";
import { timePass } from "../frameTiming";
import type { Host } from "../host";
import { status } from "../page";
import { publicChat } from "./chat";
import { interactionPass } from "./interaction";
import { loadRegion } from "./maps";
import { uiRootContext } from "./uiContext";

const GAME_ENDED = "The game has ended. Reload the page to log in again.";

/** Attaches the client. When this throws, the login has failed and its connection is closed. */
export function attachSession(host: Host, session: LoginSession): void {
  const { connection, cipher, code, rights } = session;
  status(`logged in (code ${code}, rights ${rights}) — attaching the client`);
  host.ui.session.rights = rights ?? 0;
  clearHintTarget(host.ui.hintTarget);
  resetDesign(host.ui.design, host.definitions.identityKit);

  const client = newClient(host);
  // The attach discards what the client has received before, so the pipe comes after it.
  client.attachSession({
    send: (bytes) => connection.write(bytes),
    connected: () => !connection.closed,
    inCipher: cipher.in,
    outCipher: cipher.out,
  });
  connection.pipe((chunk) => client.receive(chunk));
  timePackets(client);
  host.game.client = client;
  host.game.connection = connection;
}

function newClient(host: Host): VestrelClient {
  const { world, maps, entities, input, definitions, reportPacketError } = host;
  const { npcDefinition, objectDefinition, itemDefinition } = definitions;
  return new VestrelClient({
    world,
    definitions: {
      npcDefinition,
      objectDefinition,
      itemDefinition,
      evictPlayerModel: (uid) => entities.playerModels.remove(uid),
      onRegionLoad: (region) => loadRegion(host, region),
      locRender: maps.locRenderPorts(),
      locModelReady: (id, dataType) => maps.locModelReady(id, dataType),
      sceneLoaded: () => maps.ready,
      spawnGroundItem: (plane, x, y) => maps.spawnGroundItem(plane, x, y),
      onPublicChat: publicChat(host),
    },
    ui: uiContext(uiRootContext(host)),
    input,
    content: contentStages({
      updateEntities: entityTickContext(world, () => world.tick, definitions),
      processInteraction: interactionPass(host),
    }),
    cameraAngles: () => host.camera.angles,
    host: { hasFocus: () => document.hasFocus() },
    report: (message, kind) => reportPacketError("client", message, kind),
  });
}

function timePackets({ pump }: VestrelClient): void {
  const run = pump.pump.bind(pump);
  pump.pump = () => timePass("packets", run);
}

/** Once the server or the client has ended the game, its connection has no use any more. */
export function closeEndedGame({ game, login, input }: Host): void {
  if (!game.connection || game.client?.state.loggedIn) return;
  game.connection.close();
  game.connection = null;
  input.gameOver = true;
  status(GAME_ENDED);
  // The next status lines and the game's screen go on saying it.
  if (login) login.state.message = GAME_ENDED;
}
