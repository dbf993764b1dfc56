import { build } from 'vite'
import { giveUp } from './mishaps'

// Builds the app into the folder that it is given.
await build({ logLevel: 'warn', build: { outDir: process.argv[2] } }).catch(giveUp)
