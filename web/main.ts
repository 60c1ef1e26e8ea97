// Builds the client around the page, once: first what the start needs, then what the cache and the
// servers bring to life. From the first frame on, everything runs in ticks and draws.
import { startBoot } from "./boot";
import { restoreCache } from "./cacheKeeping";
import { fetchDarkThemeArt } from "./darkThemeArt";
import { publishDiagnostics } from "./diagnostics/globals";
import { frameErrorReporter } from "./frameErrors";
import { startFrames } from "./frames";
import { Games } from "./games";
import { hostTick } from "./hostTick";
import { openInput } from "./input";
import { loadedFonts } from "./loadedFonts";
import { reportStartFailure } from "./loadFailure";
import { loadLoginAssets } from "./loginAssets";
import { openPage, status } from "./page";
import { watchPage } from "./pageLifecycle";
import { pageParameters } from "./parameters";
import { passwordVault } from "./passwordVault";
import { answerTouches } from "./phone/touches";
import { playerStorage, restoreAccounts, restoreSettings } from "./playerFiles";
import { newRunning } from "./running";
import { openScreen } from "./screen";
import { fetchStartFiles } from "./startFiles";
import { openTransport } from "./transportChoice";
import { wireDefinitions } from "./wiring/definitions";
import { newGpuDraw } from "./wiring/gpuDraw";
import { turnWheel } from "./wiring/wheel";

async function main(): Promise<void> {
  // Comes first because it throws when the configuration or canvas is missing or the production
  // host is refused, before anything has been fetched or connected.
  const page = openPage();
  const shell = window.VESTREL_SHELL;
  const parameters = pageParameters(location.search, shell?.isNativePlatform?.() ?? false);
  const screen = openScreen(page.canvas, parameters.mode);
  // Needs the screen's layout: only a mobile one gets the soft keyboard bridge.
  const input = openInput(page.canvas, screen.layout.mobile);

  status("fetching built interfaces and the login screen resources…");
  // Neither needs the other, so they load together; if either fails, the start ends in
  // `reportStartFailure`.
  const [startFiles, loginArt] = await Promise.all([
    fetchStartFiles(),
    loadLoginAssets(screen.raster),
  ]);
  const storage = playerStorage();
  const { settings, saveSettings } = restoreSettings(storage, screen.layout.resized, status);
  const accounts = await restoreAccounts(storage, passwordVault(), status);
  const cache = await restoreCache(parameters.cold, status);
  const { transport, description } = openTransport(page, shell);
  status(`connecting to ${description}…`);
  const darkTheme = await fetchDarkThemeArt(page.config.darkTheme);
  const { boot, archiveSprite, storeSprite, textIcons } = await startBoot({
    page,
    transport,
    cache,
    startFiles,
    settings,
    accounts,
    // This and `itemIcon` below refer to `games`, a constant that is only assigned further down.
    // They may be passed on here but not called before that assignment, or they throw a
    // ReferenceError. Looking up `games.host` on each call also makes them follow the current
    // game.
    varps: () => games.host.ui.settings,
    darkTheme,
    itemIcon: (id) => games.host.icons.icon(id, 1, 0),
  });

  const running = newRunning(boot.gameState, parameters.debug);
  // Reads the tick count when it reports, so an error carries the tick at which it happened and
  // not the count at start.
  const reportFrameError = frameErrorReporter(status, () => running.ticks);
  // Everything that outlives a single game is gathered here. `login` starts as null, and
  // `hostTick` fills it in once the boot has finished and the login screen is built.
  const games: Games = new Games({
    page,
    parameters,
    screen,
    gpu: newGpuDraw(parameters.gl),
    input,
    settings,
    saveSettings,
    accounts,
    cache,
    transport,
    boot,
    definitions: wireDefinitions(boot),
    fonts: loadedFonts(boot),
    archiveSprite,
    storeSprite,
    textIcons,
    loginArt,
    login: null,
    reportFrameError,
    reportPacketError: frameErrorReporter(status, () => running.ticks),
    running,
  });
  // Goes through `games.host` on every turn, since a logout brings a new host. One captured here
  // would keep turning the wheel for a game that is over.
  input.wheel.onTurn = (notches) => turnWheel(games.host, notches);
  answerTouches(games);
  watchPage(games);
  publishDiagnostics(games, parameters.hud);
  // Comes last, because ticks and draws use the boot, the games and the input handlers set up
  // above.
  startFrames({
    tick: () => hostTick(games, running),
    draw: () => games.draw(),
    report: reportFrameError,
    running,
  });
}

// Covers failures up to the moment `main` returns. Ticks and draws that run later are outside this
// promise, which is why `startFrames` gets a reporter of its own.
main().catch(reportStartFailure);
