import { defineConfig } from "vitest/config";

export default defineConfig({
  test: {
    projects: [
      {
        test: {
          name: "unit",
          include: ["test/**/*.test.ts"],
          exclude: ["test/e2e/**"],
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
          testTimeout: 120_000,
          // Villagers wander through the picture: a test that one of them has walked into is played again.
          retry: 2,
          hookTimeout: 120_000,
        },
      },
    ],
  },
});
