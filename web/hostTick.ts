// One logic tick of the page, fifty times a second: input, the cache and its load, the login screen,
// then the game.
import { displayedPercentage } from "../src/client/loadProcess";
import { advanceCross } from "../src/ui/state/clickCross";
import { tickBoot } from "./bootTick";
import { cacheTrouble } from "./cacheTrouble";
import type { Games } from "./games";
import type { Host } from "./host";
import { takeWheelNotches } from "./input";
import { reportLoginScreenFailure } from "./loadFailure";
import { bootSurface, status } from "./page";
import { saveCacheOrReport } from "./pageLifecycle";
import { tickSoftKeyboard } from "./phone/textFields";
import type { Running } from "./running";
import { keepAccount } from "./wiring/accountKeeping";
import { enterGame } from "./wiring/attach";
import { updateFollowState } from "./wiring/cameraState";
import { buildLoginRoot } from "./wiring/loginScreen";

const SAVE_EVERY_MILLIS = 5000;

export function hostTick(games: Games, running: Running): void {
  // The player has been logged out, or the lost connection has been given up.
  if (games.host.game.client && !games.page.login?.loggedIn) games.next();
  const { host } = games;
  const { input, boot, game } = host;
  running.ticksStarted++;
  takeWheelNotches(input.wheel);
  input.touch.tick(performance.now());
  input.touch.flushOne();
  tickSoftKeyboard(host);
  if (!game.client) {
    input.keys.drainEvents();
    input.mouse.sample();
  }

  tickBoot(boot, running);
  if (!boot.finished) {
    const { percentage, text } = boot.progress;
    bootSurface()?.progress(displayedPercentage(percentage), cacheTrouble(boot) ?? text);
  } else if (!running.loadSeen) {
    running.loadSeen = true;
    keepCacheSaved(host);
    openLoginScreen(games);
  }

  const { login } = host;
  if (login) {
    login.state.isLoading = !boot.finished;
    if (!login.loggedIn) {
      login.process();
      host.definitions.openNextGroup();
    }
  }

  running.router.gameState = boot.gameState;
  running.router.loadingError = boot.loaded === false;
  running.router.loggedIn = login?.loggedIn ?? false;
  running.ticks++;
  if (game.client) {
    advanceCross(host.clickCross);
    input.mouse.awaitMenu();
    game.client.loop.clientTick();
    running.logicTicks++;
    tickMaps(host);
  }
  running.ticksFinished++;
}

function tickMaps(host: Host): void {
  const { maps } = host;
  const { sceneGeneration } = maps;
  maps.tick();
  if (maps.sceneGeneration === sceneGeneration) return;
  // The first frame of a new scene must not look for the player where they stood in the old one.
  updateFollowState(host);
  keepAccount(host);
}

/** Saves what has been downloaded, now and for the rest of the page's life. */
function keepCacheSaved({ cache }: Pick<Host, "cache">): void {
  saveCacheOrReport(cache);
  setInterval(() => cache.save().catch(() => {}), SAVE_EVERY_MILLIS);
}

/** Builds the login screen while the ticks go on. A failure is final: a new page tries again. */
function openLoginScreen(games: Games): void {
  buildLoginRoot(
    games.page,
    () => games.host.widgets,
    (session) => enterGame(games, session),
  )
    .then((login) => {
      games.page.login = login;
      status("login screen ready — click a field, type, and press the login button");
      bootSurface()?.ready();
    })
    .catch(reportLoginScreenFailure);
}
