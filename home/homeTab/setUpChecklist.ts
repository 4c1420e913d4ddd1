import { defineAsyncComponent } from 'vue'

export interface CheckList {
  get_data(): Promise<unknown>
}

/** The setup checklist of a new merchant. It comes after the figures, so that the home opens no later. */
export const setUpChecklist = (figuresLoaded: Promise<unknown>) =>
  defineAsyncComponent(async () => {
    await figuresLoaded
    return import('../work/tessarel-init-sys.vue')
  })
