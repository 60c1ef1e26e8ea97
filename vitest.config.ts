import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "unit",
          include: ["test/**/*.test.ts"],
          exclude: ["test/e2e/**"],
          // Starting each file's modules anew would take most of the time.
          isolate: false,
          // Comparisons with slow second versions, and the sample world, take their time on a busy machine.
          testTimeout: 60_000,
          hookTimeout: 60_000,
        },
      },
      {
        test: {
          name: "e2e",
          include: ["test/e2e/**/*.test.ts"],
          globalSetup: "test/e2e/buildOnce.ts",
          // Each process makes the sample world's cache once, and opens one browser.
          isolate: false,
          // Eight of them may share eight busy cores. What a test waits for has its own limit.
          testTimeout: 300_000,
          hookTimeout: 300_000,
        },
      },
    ],
  },
});
