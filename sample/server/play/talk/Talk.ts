// Conversations. A script says lines and asks questions one after the other, and goes on when the player
// has read or answered.
import { skillIcons } from "../../../content/art/skillIcons";
import { interfaces } from "../../../content/interfaces";
import {
  answerOf,
  HEAD_DISTANCE,
  LEVEL_UP,
  LINES,
  PLAYER_SPEAKS,
  QUESTIONS,
  questionOf,
  type Speech,
  VILLAGER_SPEAKS,
} from "../../../content/interfaces/talk/dialogues";
import {
  animateComponent,
  componentHead,
  componentModel,
  componentSprite,
  componentText,
} from "../../packets/components";
import { closeDialogue, openDialogue } from "../../packets/screens";
import type { Player } from "../Player";

export type Step =
  | { readonly says: string; readonly who: "villager" | "player" }
  /** About a skill, by its number. */
  | { readonly tells: string; readonly title: string; readonly skill: number }
  | { readonly asks: string; readonly answers: readonly string[] };

/** What a villager talks about; goes on with the number of the answer that the player has chosen. */
export type Script = Generator<Step, void, number>;

export interface Partner {
  readonly name: string;
  /** The kind of NPC whose head is shown. */
  readonly kind: number;
  readonly index: number;
}

const TALKS = 9742;
const LONGEST_LINE = 50;

/** The words in as few lines as fit beside a head, about equally long. */
function lines(words: string): string[] {
  const count = Math.ceil(words.length / LONGEST_LINE);
  for (let width = Math.ceil(words.length / count); width <= LONGEST_LINE; width++) {
    const broken = linesOf(words, width);
    if (broken.length <= count) return broken;
  }
  return linesOf(words, LONGEST_LINE);
}

function linesOf(words: string, width: number): string[] {
  const result: string[] = [];
  for (const word of words.split(" ")) {
    const last = result.at(-1);
    if (last !== undefined && last.length + 1 + word.length <= width) {
      result[result.length - 1] = `${last} ${word}`;
    } else result.push(word);
  }
  return result;
}

export class Talk {
  private script: Script | undefined;
  private partner: Partner | undefined;
  private question: { readonly root: number; readonly count: number } | undefined;

  /** Without a partner, only questions can be asked. */
  begin(player: Player, partner: Partner | undefined, script: Script): void {
    this.part(player);
    this.partner = partner;
    if (partner) player.body.detain(partner.index, true);
    this.script = script;
    this.goOn(player);
  }

  /** After something that the player had to read. */
  next(player: Player): void {
    if (!this.question) this.goOn(player);
  }

  /** Answers whether the button was one of the answers. */
  choose(player: Player, button: number): boolean {
    if (!this.question) return false;
    const { root, count } = this.question;
    const at = button - answerOf(root, 0);
    if (at < 0 || at >= count) return false;
    this.goOn(player, at);
    return true;
  }

  end(player: Player): void {
    if (this.script) player.send(closeDialogue());
    this.script = undefined;
    this.question = undefined;
    this.part(player);
  }

  private part(player: Player): void {
    if (this.partner) player.body.detain(this.partner.index, false);
    this.partner = undefined;
  }

  private goOn(player: Player, answer = 0): void {
    this.question = undefined;
    const { script } = this;
    const step = script?.next(answer);
    // What the script did may have begun another one.
    if (script !== this.script) return;
    if (!step || step.done) this.end(player);
    else if ("asks" in step.value) this.ask(player, step.value);
    else if ("tells" in step.value) tell(player, step.value);
    else this.speak(player, step.value.who, step.value.says);
  }

  private speak(player: Player, who: "villager" | "player", words: string): void {
    const isPlayer = who === "player";
    const speech: Speech = isPlayer ? PLAYER_SPEAKS : VILLAGER_SPEAKS;
    const { kind = 0, name = "" } = this.partner ?? {};
    player.send(componentModel(speech.head, isPlayer ? 0 : kind, HEAD_DISTANCE));
    if (isPlayer) player.send(componentHead(speech.head));
    player.send(
      animateComponent(speech.head, TALKS),
      componentText(speech.name, isPlayer ? player.body.name : name),
    );
    const said = lines(words);
    for (let line = 0; line < LINES; line++) {
      player.send(componentText(speech.firstLine + line, said[line] ?? ""));
    }
    player.send(openDialogue(speech.root));
  }

  private ask(
    player: Player,
    { asks, answers }: { asks: string; answers: readonly string[] },
  ): void {
    const root = QUESTIONS.get(answers.length);
    if (root === undefined) throw new Error(`a question with ${answers.length} answers`);
    player.send(componentText(questionOf(root), asks));
    answers.forEach((answer, at) => {
      player.send(componentText(answerOf(root, at), answer));
    });
    this.question = { root, count: answers.length };
    player.send(openDialogue(root));
  }
}

function tell(player: Player, { title, tells, skill }: Extract<Step, { tells: string }>): void {
  player.send(
    componentText(LEVEL_UP.firstLine, title),
    componentText(LEVEL_UP.firstLine + 1, tells),
    componentSprite(LEVEL_UP.icon, interfaces.numberOf(skillIcons[skill])),
    openDialogue(LEVEL_UP.root),
  );
}
