import { defineConfig } from '@playwright/test'
import { availableParallelism } from 'node:os'
import { findChromium } from './scripts/chromium.mjs'

export default defineConfig({
  testDir: 'tests',
  testMatch: '*.spec.ts',
  fullyParallel: true,
  // The tests mostly wait.
  workers: Math.min(6, Math.max(4, availableParallelism() - 2)),
  // A busy machine takes its time.
  timeout: 60_000,
  expect: { timeout: 10_000 },
  // Where nobody watches, a machine that trips over its own feet gets another try: the test is listed as flaky then.
  retries: process.env.CI ? 2 : 0,
  globalSetup: './tests/setup.ts',
  use: {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 2,
    hasTouch: true,
    isMobile: true,
    locale: 'zh-CN',
    timezoneId: 'Asia/Shanghai',
    // A service worker would answer in place of the tests' own answers.
    serviceWorkers: 'block',
    launchOptions: { executablePath: findChromium({ hasSound: false }) },
  },
})
