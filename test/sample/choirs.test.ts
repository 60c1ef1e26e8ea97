/*
 * Plays two members of one company and checks what choirs do with ranks, names, leaders and
 * messages. Requests go in as the bytes a client would send, or straight to the choirs, and
 * results are read from the chairs or from the packets each player has heard. Every test starts
 * with a new company in which Ann and Bob are present but in no choir.
 */
import { beforeEach, expect, it } from "vitest";
import { Company, type Member } from "../../sample/server/Company";
import { chatModes, clanMessage, clanNews } from "../../sample/server/packets/chat";
import { rankList } from "../../sample/server/packets/clan";
import { packName } from "../../sample/server/packets/names";
import type { GamePacket } from "../../sample/server/packets/packet";

interface Player extends Member {
  readonly heard: GamePacket[];
}

let company: Company;
let ann: Player;
let bob: Player;

/**
 * Every entry starts an empty list of heard packets, so a player who comes back is a new object
 * that knows nothing of what was sent before.
 */
function enter(name: string, index: number): Player {
  const heard: GamePacket[] = [];
  const player = { name, index, heard, send: (packet: GamePacket) => heard.push(packet) };
  company.enter(player);
  return player;
}

beforeEach(() => {
  company = new Company();
  ann = enter("Ann", 1);
  bob = enter("Bob", 2);
});

const line = (text: string) => Buffer.from(`${text}\n`);
const CHAT = 5;
const JOIN = 60;
const IGNORE = 133;
/**
 * Looks at the first three chairs as this member sees them. Empty chairs are left out, so a member
 * without a choir gets an empty list.
 */
const singers = (member: Member) =>
  [0, 1, 2].flatMap((chair) => {
    const singer = company.choirs.on(chair, member);
    return singer ? [`${singer.rank} ${singer.name}`] : [];
  });

it("keeps how players have set their chat", () => {
  company.receive(ann, 95, Buffer.of(0, 2, 1));
  company.leave(ann);
  expect(enter("Ann", 3).heard).toContainEqual(chatModes(0, 2, 1));
});

it("lets whoever has sung the longest lead, and others rise by what they give", () => {
  company.receive(ann, JOIN, line("larks"));
  // The spelling differs only in case, and Bob still lands in Ann's choir.
  company.receive(bob, JOIN, line("LARKS"));
  expect(company.choirs.give(bob, 30)).toBe(true);
  expect(singers(ann)).toEqual(["General Ann", "Sergeant Bob"]);
  expect(ann.heard).toContainEqual(rankList("Sergeant", ["bob"]));

  // Joining another choir takes Ann out of the larks, so Bob moves up to lead them. In the village
  // Smith already sings, and Ann starts again at the bottom.
  company.receive(ann, JOIN, line("village"));
  expect(singers(bob)).toEqual(["General Bob"]);
  expect(singers(ann)).toEqual(["General Smith", "Recruit Ann"]);
  company.choirs.leave(ann);
  expect(company.choirs.give(ann, 30)).toBe(false);
});

it("is named and handed on by its leader alone", () => {
  const { choirs } = company;
  company.receive(ann, JOIN, line("larks"));
  company.receive(bob, JOIN, line("larks"));
  // Neither call may change the ranks: Bob doesn't lead, and Smith isn't among the larks.
  choirs.rename(bob, "Owls");
  choirs.handOver(ann, "Smith");
  expect(singers(ann)).toEqual(["General Ann", "Recruit Bob"]);
  choirs.rename(ann, "Village");
  choirs.rename(ann, "wrens");
  choirs.handOver(ann, "bob");
  expect(singers(ann)).toEqual(["General Bob", "Recruit Ann"]);
  expect(ann.heard).toContainEqual(clanNews("The choir is called Wrens now."));
  expect(ann.heard).not.toContainEqual(clanNews("The choir is called Village now."));
});

it("keeps the chair of who is away", () => {
  company.receive(ann, JOIN, line("larks"));
  company.receive(bob, JOIN, line("larks"));
  company.leave(ann);
  // Ann's chair is hidden while she is away, yet Bob isn't promoted. She gets her rank back under
  // a new index and with her name in lower case.
  expect(singers(bob)).toEqual(["Recruit Bob"]);
  expect(singers(enter("ann", 3))).toEqual(["General Ann", "Recruit Bob"]);
});

it("takes no name that a client could mistake for something else", () => {
  for (const name of ["www.larks", "[OWN]larks", "", " ", "<col=ff0000>"]) {
    company.receive(ann, JOIN, line(name));
    expect(singers(ann), name).toEqual([]);
  }
});

it("carries what is sung to all but those who ignore the singer", () => {
  for (const player of [ann, bob]) company.receive(player, JOIN, line("larks"));
  const said = (text: string) => clanMessage("Bob", `Bob: ${text}`, "Larks");
  company.receive(bob, CHAT, line("La"));
  expect(ann.heard).toContainEqual(said("La"));
  // The name to ignore travels as one packed 64-bit number, not as text.
  const name = Buffer.alloc(8);
  name.writeBigInt64BE(packName("Bob"));
  company.receive(ann, IGNORE, name);
  company.receive(bob, CHAT, line("Laa"));
  expect(ann.heard).not.toContainEqual(said("Laa"));
  expect(bob.heard).toContainEqual(said("Laa"));
});
