// Builds the client around the page, once: first what the start needs, then what the cache and the
// servers bring to life. From the first frame on, everything runs in ticks and draws.
import { newUiRootState } from "../src/app/uiRoot";
import { newChatViewState } from "../src/ui/chatView";
import { newClickCross } from "../src/ui/clickCross";
import { newChatPaneScroll } from "../src/ui/gameScreen";
import { Menu } from "../src/ui/menu";
import { newPanelState } from "../src/ui/panels";
import { newSelection } from "../src/ui/selection";
import { World } from "../src/world/World";
import { startBoot } from "./boot";
import { restoreCache } from "./cacheKeeping";
import { fetchDarkThemeArt } from "./darkThemeArt";
import { frameErrorReporter } from "./frameErrors";
import { startFrames } from "./frames";
import type { Host } from "./host";
import { hostDraw } from "./hostDraw";
import { hostTick } from "./hostTick";
import { openInput } from "./input";
import { reportStartFailure } from "./loadFailure";
import { loadLoginAssets } from "./loginAssets";
import { openPage, status } from "./page";
import { watchPage } from "./pageLifecycle";
import { pageParameters } from "./parameters";
import { passwordVault } from "./passwordVault";
import { playerStorage, restoreAccounts, restoreSettings } from "./playerFiles";
import { newRunning } from "./running";
import { openScreen } from "./screen";
import { fetchStartFiles } from "./startFiles";
import { publishTiming } from "./timingGlobals";
import { openTransport } from "./transport";
import { newActionState } from "./wiring/actions";
import { newCameraState } from "./wiring/camera";
import { wireDefinitions } from "./wiring/definitions";
import { wireEffects } from "./wiring/effects";
import { wireEntities } from "./wiring/entities";
import { newGpuDraw } from "./wiring/gpuDraw";
import { newInteraction } from "./wiring/interaction";
import { wireItemIcons } from "./wiring/itemIcons";
import { newMapLoader } from "./wiring/maps";
import { newMinimap } from "./wiring/minimap";
import { wireModels } from "./wiring/models";
import { newScripts } from "./wiring/scripts";
import { turnWheel } from "./wiring/wheel";
import { wireWidgets } from "./wiring/widgets";
import { newWorldDraw } from "./wiring/worldDraw";

async function main(): Promise<void> {
  const page = openPage();
  const shell = window.VESTREL_SHELL;
  const parameters = pageParameters(location.search, shell?.isNativePlatform?.() ?? false);
  const screen = openScreen(page.canvas, parameters.mode);
  const input = openInput(page.canvas);

  status("fetching built interfaces and the login screen resources…");
  const [startFiles, loginArt] = await Promise.all([fetchStartFiles(), loadLoginAssets()]);
  const storage = playerStorage();
  const { settings, saveSettings } = restoreSettings(storage, screen.layout.resized, status);
  const accounts = await restoreAccounts(storage, passwordVault(), status);
  const actions = newActionState();
  const ui = newUiRootState(actions.router);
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
    ui,
    darkTheme,
    itemIcon: (id) => host.icons.icon(id, 1, 0),
  });

  const running = newRunning(boot.gameState);
  const definitions = wireDefinitions(boot);
  const models = wireModels({ boot, definitions, maps: () => host.maps });
  const world = new World();
  const game: Host["game"] = { client: null, connection: null };
  const maps = newMapLoader({ boot, definitions, game, models, ui, world });
  const reportFrameError = frameErrorReporter(status, () => running.ticks);
  const entities = wireEntities({
    definitions,
    maps,
    models,
    reportFrameError,
    settings,
    ui,
    world,
  });
  const icons = wireItemIcons({ boot, models, reportFrameError });
  const selection = newSelection();
  const interaction = newInteraction();
  const host: Host = {
    page,
    screen,
    gpu: newGpuDraw(parameters.gl),
    input,
    settings,
    saveSettings,
    accounts,
    ui,
    panels: newPanelState(parameters.mode),
    chatPane: newChatPaneScroll(),
    menu: new Menu(screen.layout.mobile),
    selection,
    interaction,
    clickCross: newClickCross(),
    actions,
    scripts: newScripts(),
    chatView: newChatViewState(),
    cache,
    transport,
    boot,
    archiveSprite,
    storeSprite,
    textIcons,
    definitions,
    models,
    world,
    maps,
    entities,
    effects: wireEffects({ definitions, maps, models, reportFrameError, world }),
    icons,
    widgets: wireWidgets({
      archiveSprite,
      boot,
      definitions,
      entities,
      icons,
      input,
      models,
      pointer: { ...interaction, selection, actions: actions.spells },
      reportFrameError,
      screen,
      settings,
      storeSprite,
      ui,
      world,
      login: () => host.login,
    }),
    camera: newCameraState(),
    minimap: newMinimap({ boot, definitions, maps, storeSprite, world }),
    worldDraw: newWorldDraw(screen.raster, parameters),
    loginArt,
    login: null,
    game,
    reportFrameError,
    reportPacketError: frameErrorReporter(status, () => running.ticks),
  };
  input.wheel.onTurn = (notches) => turnWheel(host, notches);
  watchPage(host);
  publishTiming(host, running, parameters.hud);
  startFrames({
    tick: () => hostTick(host, running),
    draw: hostDraw(host, running),
    report: host.reportFrameError,
    running,
  });
}

main().catch(reportStartFailure);
