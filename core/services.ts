import type { App } from 'vue'
export function installServices(_app: App) {}
