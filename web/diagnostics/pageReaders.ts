// The page itself: which build it is, and what it shows.
import type { PageHost } from "../host";

export const pageReaders = ({ boot, page, running }: PageHost) => ({
  build: page.pageBuild,
  tester: page.config.tester ?? null,
  screen: running.screen,
  gameState: boot.gameState,
});
