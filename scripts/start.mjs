import { buildClient, installPackages } from './setup.mjs'

installPackages()
if (!process.argv.includes('--dev')) buildClient()

const { register } = await import('tsx/esm/api')
register()
await import('../service/main.ts')
