import { vi } from 'vitest'

// Every file of unit tests begins at this moment, and the clock stands still: no rule may pass on some days only.
vi.setSystemTime('2026-10-14T12:00:00+08:00')
