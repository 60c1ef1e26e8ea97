/** Asks the player for the code in the server's captcha, in a box over the page. */

const CAPTCHA_TIMEOUT_MS = 120_000;
/** The answer's length travels in one byte. */
const MAX_ANSWER_LENGTH = 255;

/** The typed answer, or null when the player cancels or takes too long. */
export function solveCaptcha(png: Uint8Array): Promise<string | null> {
  return new Promise((resolve) => {
    const address = URL.createObjectURL(new Blob([png.slice()], { type: "image/png" }));
    const image = element("img", { src: address, alt: "captcha" });
    const field = element("input", {
      type: "text",
      autocomplete: "off",
      autocapitalize: "off",
      spellcheck: false,
      maxLength: MAX_ANSWER_LENGTH,
    });
    const cancel = element("button", { type: "button", textContent: "Cancel" });
    const buttons = element("div", { className: "captcha-buttons" });
    buttons.append(element("button", { type: "submit", textContent: "Submit" }), cancel);
    const form = element("form", { className: "captcha-box" });
    form.append(element("h2", { textContent: "Enter the code" }), image, field, buttons);
    const overlay = element("div", { className: "captcha-overlay" });
    overlay.append(form);

    const finish = (answer: string | null) => {
      clearTimeout(timer);
      URL.revokeObjectURL(address);
      overlay.remove();
      resolve(answer);
    };
    const timer = setTimeout(() => finish(null), CAPTCHA_TIMEOUT_MS);
    form.addEventListener("submit", (event) => {
      event.preventDefault();
      const answer = field.value.trim();
      if (answer !== "") finish(answer);
    });
    cancel.addEventListener("click", () => finish(null));
    // Keys pressed in here are not the game's: an Enter on "Cancel" would log in again.
    for (const type of ["keydown", "keyup"] as const) {
      overlay.addEventListener(type, (event) => event.stopPropagation());
    }
    overlay.addEventListener("keydown", (event) => {
      if (event.key === "Escape") finish(null);
    });

    document.body.append(overlay);
    field.focus();
  });
}

function element<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  properties: Partial<HTMLElementTagNameMap[K]>,
): HTMLElementTagNameMap[K] {
  return Object.assign(document.createElement(tag), properties);
}
