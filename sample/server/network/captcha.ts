// The picture of a captcha: its answer in the world's own letters, on slightly uneven ground.
import { fancy } from "../../content/fonts/fancy";
import { png } from "../../paint/files";
import { Painting, rgb } from "../../paint/Painting";
import { box, line } from "../../paint/shapes";

export function captchaPicture(answer: string): Uint8Array {
  const painting = new Painting(160, 48);
  painting.fill(box(0, 0, 160, 48), rgb(0xe9dcbd));
  for (let x = -40; x < 160; x += 12) {
    painting.fill(line(1, [x, 48], [x + 48, 0]), rgb(0xb5a27a, 0.6));
  }
  painting.centredText(fancy, answer, 80, 30, rgb(0x3a2b1d));
  return png(painting);
}
