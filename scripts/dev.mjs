import { installPackages } from './setup.mjs'

installPackages()

// Starts the server anew whenever a file that it is made of changes.
process.argv.splice(2, Infinity, 'watch', '--clear-screen=false', 'service/main.ts', '--dev')
await import('tsx/cli')
