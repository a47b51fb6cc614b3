/*
 * Brings packages and client up to date before starting the server.
 */
import { buildClient, installPackages } from './setup.mjs'

installPackages()
buildClient()

const { register } = await import('tsx/esm/api')
register()
await import('../service/main.ts')
