// The games on this page, one after the other: each begins with nothing of the last one, but for what the
// same account has heard.
import { newUiRootState } from "../src/app/uiRoot";
import { newChatPaneScroll } from "../src/ui/chat/chatScrollbar";
import { newChatViewState } from "../src/ui/chat/chatView";
import { Menu } from "../src/ui/menu/menu";
import { newClickCross } from "../src/ui/state/clickCross";
import { newPanelState } from "../src/ui/state/panels";
import { newSelection } from "../src/ui/state/selection";
import { World } from "../src/world/World";
import type { Host, PageHost } from "./host";
import { hostDraw } from "./hostDraw";
import { newPhone } from "./phone/phone";
import { newActionState } from "./wiring/actions";
import { newCameraState } from "./wiring/cameraState";
import { ChatKeeper } from "./wiring/chatKeeping";
import { wireEntities } from "./wiring/entities";
import { newInteraction } from "./wiring/interaction";
import { wireItemIcons } from "./wiring/itemIcons";
import { newMapLoader } from "./wiring/maps";
import { newMinimap } from "./wiring/minimapDraw";
import { wireModels } from "./wiring/models";
import { wireEffects } from "./wiring/sceneEffects";
import { newScripts } from "./wiring/scripts";
import { widgetLookup } from "./wiring/widgetLookup";
import { wireWidgets } from "./wiring/widgets";
import { newWorldDraw } from "./wiring/worldDraw";

export class Games {
  /** The game that is played, or that waits for a player. */
  host: Host;
  draw: () => void;
  readonly page: PageHost;
  readonly chat = new ChatKeeper();

  constructor(page: PageHost) {
    this.page = page;
    this.host = newGame(page);
    this.draw = hostDraw(this.host);
  }

  /** Ends the game and lays out a new one, once the cache has loaded. */
  next(): void {
    const { boot, input, screen } = this.page;
    this.host.game.connection?.close();
    letGo(this.host);
    this.chat.keep(this.host);
    this.host = newGame(this.page);
    this.draw = hostDraw(this.host);
    boot.renewGameData();
    input.keys.discardChars();
    // The login screen doesn't reach the edges of a large canvas.
    screen.raster.resetClip();
    screen.raster.clear();
  }
}

/**
 * Forgets what grows with a game. The engine remembers the getters of the first one for as long as the page
 * lives, and all that they can reach.
 */
function letGo({ entities, icons, maps }: Host): void {
  maps.close();
  entities.models.clear();
  entities.playerModels.clear();
  icons.clear();
}

function newGame(page: PageHost): Host {
  const { boot, definitions, parameters, screen } = page;
  const world = new World();
  const actions = newActionState();
  const ui = newUiRootState(actions.router);
  const game: Host["game"] = { client: null, connection: null };
  const models = wireModels({ boot, definitions, maps: () => maps });
  const chatView = newChatViewState();
  const maps = newMapLoader({ ...page, chatView, game, models, ui, world });
  const panels = newPanelState(parameters.mode);
  const phone = newPhone({ panels, screen, ui, widget: widgetLookup(page) });
  const parts = { ...page, maps, models, panels, phone, ui, world };
  const entities = wireEntities(parts);
  const icons = wireItemIcons(parts);
  const selection = newSelection();
  const interaction = newInteraction();
  const menu = new Menu(screen.layout.mobile);
  return {
    ...parts,
    get login() {
      return page.login;
    },
    chatPane: newChatPaneScroll(),
    menu,
    selection,
    interaction,
    clickCross: newClickCross(),
    actions,
    scripts: newScripts(),
    chatView,
    entities,
    effects: wireEffects(parts),
    icons,
    widgets: wireWidgets({
      ...parts,
      entities,
      game,
      icons,
      menu,
      pointer: { ...interaction, selection, actions: actions.spells },
      login: () => page.login,
    }),
    camera: newCameraState(),
    minimap: newMinimap(parts),
    worldDraw: newWorldDraw(screen.raster, page.settings),
    game,
  };
}
