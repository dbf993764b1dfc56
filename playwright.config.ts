import { defineConfig } from '@playwright/test'
import { phone } from './e2e/phone'
import { findChromium } from './scripts/chromium.mjs'

/** A phone, as the journeys see it. Every test has a host and a device of its own, so they run side by side. */
export default defineConfig({
  testDir: 'e2e',
  globalSetup: './e2e/build.ts',
  fullyParallel: true,
  workers: '75%',
  timeout: 90_000,
  // A busy machine may miss a moment; what fails twice is a fault.
  retries: process.env.CI ? 1 : 0,
  expect: { timeout: 10_000 },
  reporter: 'list',
  use: {
    launchOptions: { executablePath: findChromium() },
    ...phone,
    serviceWorkers: 'block',
    screenshot: 'only-on-failure',
  },
})
