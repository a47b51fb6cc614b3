import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { VitePWA } from 'vite-plugin-pwa'
import { defineConfig } from 'vitest/config'

// On Windows, the blank before "&& npm start" is a part of a setting.
for (const [name, value] of Object.entries(process.env)) {
  if (name.startsWith('VITE_')) process.env[name] = value?.trim()
}

export default defineConfig({
  resolve: {
    alias: {
      '@': fileURLToPath(new URL('./src', import.meta.url)),
      // The library's small build, since it comes with the first script: the client needs nothing but digests.
      'js-md5': 'js-md5/build/md5-lite.mjs',
    },
  },
  build: {
    outDir: 'build/client',
    target: ['chrome92', 'ios15.4'],
    rolldownOptions: {
      output: {
        codeSplitting: {
          // A page waits for each of its files. Larger groups than these make it wait for what it doesn't need.
          groups: [
            { name: 'start', tags: ['$initial'] },
            { name: 'shared', minShareCount: 5 },
          ],
        },
      },
    },
  },
  test: { include: ['{src,service}/**/*.test.ts'], testTimeout: 60_000 },
  // All components are written with the composition API.
  define: { __VUE_OPTIONS_API__: false },
  plugins: [
    vue(),
    VitePWA({
      // The client registers it once the first screen is there.
      injectRegister: null,
      strategies: 'injectManifest',
      srcDir: 'src/offline',
      filename: 'sw.ts',
      injectManifest: {
        rollupFormat: 'iife',
        // Without the wasm files, the older pages and the older push: few users need them, and then they are fetched.
        globPatterns: ['**/*.{js,css,html,svg,png}'],
        globIgnores: ['assets/{loadOlder,olderPush}-*'],
      },
      integration: { configureCustomSWViteBuild: (build) => void (build.logLevel = 'warn') },
      manifest: {
        id: 'Q3318B27F',
        name: '禾栈助手',
        short_name: '禾栈助手',
        description: '看新款、一键转发、管理自己的店铺',
        lang: 'zh-CN',
        start_url: '/',
        display: 'standalone',
        orientation: 'portrait',
        background_color: '#000002',
        theme_color: '#000002',
        icons: [
          { src: '/icon-192.png', sizes: '192x192', type: 'image/png' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png' },
          { src: '/icon-512.png', sizes: '512x512', type: 'image/png', purpose: 'maskable' },
        ],
      },
    }),
  ],
})
