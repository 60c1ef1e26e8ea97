// Whose public chat gets into the chat box.

/** Players with more rights are heard even by those who ignore them. */
export const MAX_IGNORED_RIGHTS = 1;

interface PublicChatGate {
  /** The player's own words are there already. */
  readonly isLocalPlayer: boolean;
  readonly name: string | null;
  readonly visible: boolean;
  readonly rights: number;
  isIgnored(name: string): boolean;
}

export function publicChatReachesChatbox(gate: PublicChatGate): boolean {
  const { isLocalPlayer, name, visible, rights } = gate;
  if (isLocalPlayer || !name || !visible) return false;
  return rights > MAX_IGNORED_RIGHTS || !gate.isIgnored(name);
}
