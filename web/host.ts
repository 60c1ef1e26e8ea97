// What the page is made of. Components get it when they are built and read it when they are used: much
// of it is empty until the cache has loaded or the player has logged in.
import type { LoginRoot } from "../src/app/loginRoot";
import type { MapLoader } from "../src/app/MapLoader";
import type { UiRootState } from "../src/app/uiRoot";
import type { VestrelBoot } from "../src/app/VestrelBoot";
import type { VestrelClient } from "../src/client/VestrelClient";
import type { Connection } from "../src/net/Connection";
import type { Transport } from "../src/net/transport";
import type { FontIcons } from "../src/rendering/text/BitmapFont";
import type { Fonts } from "../src/rendering/text/fonts";
import type { ChatPaneScroll } from "../src/ui/chat/chatScrollbar";
import type { ChatViewState } from "../src/ui/chat/chatView";
import type { LoadingAssets } from "../src/ui/login/loginArt";
import type { Menu } from "../src/ui/menu/menu";
import type { SettingsValues } from "../src/ui/settings/settingsFile";
import type { ClickCross } from "../src/ui/state/clickCross";
import type { PanelState } from "../src/ui/state/panels";
import type { Selection } from "../src/ui/state/selection";
import type { World } from "../src/world/World";
import type { ArchiveSprite } from "./archiveSprites";
import type { CacheKeeper } from "./cacheKeeping";
import type { ReportFrameError } from "./frameErrors";
import type { PageInput } from "./input";
import type { Page } from "./page";
import type { PageParameters } from "./parameters";
import type { Phone } from "./phone/phone";
import type { AccountKeeper } from "./playerFiles";
import type { Running } from "./running";
import type { Screen } from "./screen";
import type { StoreSprite } from "./storeSprites";
import type { ActionState } from "./wiring/actions";
import type { CameraState } from "./wiring/cameraState";
import type { Definitions } from "./wiring/definitions";
import type { Entities } from "./wiring/entities";
import type { GpuDraw } from "./wiring/gpuDraw";
import type { Interaction } from "./wiring/interaction";
import type { ItemIcons } from "./wiring/itemIcons";
import type { Minimap } from "./wiring/minimapDraw";
import type { Models } from "./wiring/models";
import type { Effects } from "./wiring/sceneEffects";
import type { Scripts } from "./wiring/scripts";
import type { Widgets } from "./wiring/widgets";
import type { WorldDraw } from "./wiring/worldDraw";

/** The page itself, whoever plays. */
export interface PageHost {
  readonly page: Page;
  readonly parameters: PageParameters;
  readonly screen: Screen;
  readonly gpu: GpuDraw;
  readonly input: PageInput;
  readonly settings: SettingsValues;
  saveSettings(): void;
  readonly accounts: AccountKeeper;
  readonly cache: CacheKeeper;
  readonly transport: Transport;
  readonly boot: VestrelBoot;
  readonly definitions: Definitions;
  readonly fonts: Fonts;
  readonly archiveSprite: ArchiveSprite;
  readonly storeSprite: StoreSprite;
  readonly textIcons: Required<FontIcons>;
  readonly loginArt: LoadingAssets;
  /** The login screen, once the cache has loaded. */
  login: LoginRoot | null;
  readonly reportFrameError: ReportFrameError;
  /** For what the running client reports of packets: so much that a failing tick would go unheard. */
  readonly reportPacketError: ReportFrameError;
  readonly running: Running;
}

/**
 * The page with a game on it. Whatever a game changes belongs here and not to the page: the next player
 * gets a new game, so that nothing of the last one has to be put back.
 */
export interface Host extends Readonly<PageHost> {
  readonly ui: UiRootState;
  readonly panels: PanelState;
  /** Null in the other layouts. */
  readonly phone: Phone | null;
  readonly chatPane: ChatPaneScroll;
  readonly menu: Menu;
  readonly selection: Selection;
  readonly interaction: Interaction;
  readonly clickCross: ClickCross;
  readonly actions: ActionState;
  readonly scripts: Scripts;
  readonly chatView: ChatViewState;
  readonly models: Models;
  readonly world: World;
  readonly maps: MapLoader;
  readonly entities: Entities;
  readonly effects: Effects;
  readonly icons: ItemIcons;
  readonly widgets: Widgets;
  readonly camera: CameraState;
  readonly minimap: Minimap;
  readonly worldDraw: WorldDraw;
  /** The client, once the player has logged in, and its connection. */
  readonly game: { client: VestrelClient | null; connection: Connection | null };
}

export function requireClient({ game }: Pick<Host, "game">): VestrelClient {
  if (!game.client) throw new Error("nobody is logged in");
  return game.client;
}
