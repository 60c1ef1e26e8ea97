// The window that players find after the login, and the guide that it leads to.
import { GREETED, GREETING, GUIDE } from "../../content/interfaces/greeting";
import { NOTICE_SLOTS } from "../../content/interfaces/square/notices";
import { componentText } from "../packets/components";
import { toClipboard } from "../packets/orders";
import { welcomeScreen } from "../packets/screens";
import type { Player } from "./Player";

/** What the client knows players by who have never changed how to recover their account. */
const NEVER_CHANGED = 201;

export function greet(player: Player): void {
  player.send(componentText(GREETED, `Good day, ${player.body.name}.`));
  const news = welcomeScreen({
    daysSinceLogin: 0,
    daysSinceRecoveryChange: NEVER_CHANGED,
    // Without one, clients greet nobody.
    recoveryChangeToken: 1,
    unreadMessages: NOTICE_SLOTS,
    member: true,
  });
  player.screens.letOpen(GREETING, news);
}

/** Answers whether the button was the one for the guide. The client opens texts that are addresses. */
export function openGuide(player: Player, guide: string, button: number): boolean {
  if (button === GUIDE) player.send(componentText(GUIDE, guide), toClipboard(guide));
  return button === GUIDE;
}
