// The widgets that show the saved accounts' heads on the login screen.

import { newWidget, type Widget, WidgetType } from "../components/widget";
import type { SavedAccount } from "./accounts";

export const PLAYER_MENU_ROOT = 31000;
export const PLAYER_MENU_FIRST_HEAD = 31001;
const HEAD_ANIMATION = 9846;

const ACCOUNT_HEAD_MEDIA = 10;

const ROOT_WIDTH = 10_000;
const FIRST_HEAD_X = 234;
const HEAD_STRIDE = 126;
const HEAD_Y = 388;

/** What a head shows of an account. */
type HeadLook = Pick<SavedAccount, "gender" | "kit" | "colors">;

/** The root, then one head for each account. */
export function buildPlayerMenu(accounts: readonly HeadLook[]): Widget[] {
  const heads = accounts.map((account, i) => playerHead(PLAYER_MENU_FIRST_HEAD + i, account));
  const root = tabInterface(PLAYER_MENU_ROOT);
  root.width = ROOT_WIDTH;
  root.children = heads.map((head) => head.id);
  root.childX = heads.map((_, i) => FIRST_HEAD_X + HEAD_STRIDE * i);
  root.childY = heads.map(() => HEAD_Y);
  return [root, ...heads];
}

function playerHead(id: number, account: HeadLook): Widget {
  const head = tabInterface(id);
  head.type = WidgetType.Model;
  head.disabledMediaType = ACCOUNT_HEAD_MEDIA;
  head.disabledAnimation = HEAD_ANIMATION;
  head.enabledAnimation = HEAD_ANIMATION;
  head.gender = account.gender;
  head.headKit = [...account.kit];
  head.headColors = [...account.colors];
  head.zoom = 4500;
  head.height = 100;
  head.width = 50;
  return head;
}

/** An empty layer of the size of a side tab's interface. */
function tabInterface(id: number): Widget {
  const layer = newWidget(id, id);
  layer.type = WidgetType.Layer;
  layer.width = 512;
  layer.height = 700;
  layer.hoverType = -1;
  return layer;
}
