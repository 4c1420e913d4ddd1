import { allLoaded } from './server'

// Every subject registers its handlers by being loaded.
import.meta.glob(['./*/**/*.ts', '!./model/**', '!./seeds/**', '!**/*.test.ts'], { eager: true })
allLoaded()

export { answer } from './server'
