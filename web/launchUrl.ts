/** Opens a page of the web beside the game; anything else that a text calls a link is passed over. */
export function launchUrl(target: string): void {
  // The game's own site would answer for an address without a scheme.
  const address = target.startsWith("www.") ? `https://${target}` : target;
  if (/^https?:\/\//i.test(address)) window.open(address, "_blank", "noopener,noreferrer");
}
