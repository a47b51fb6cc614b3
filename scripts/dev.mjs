import { installPackages } from './setup.mjs'

installPackages()

// Starts the server anew whenever a file that it is made of changes. Git puts a new one in its place: the pattern finds it.
const options = ['--clear-screen=false', '--include', 'service/**/*.ts']
process.argv.splice(2, Infinity, 'watch', ...options, 'service/main.ts', '--dev')
await import('tsx/cli')
