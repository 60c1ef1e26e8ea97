// What menus, clicks and drawers look up of the game: the player's own state and the open interfaces.
import type { PlayerState } from "./playerState";
import type { InterfaceUpdateState } from "./prompts";

export interface UiState extends PlayerState, InterfaceUpdateState {}
