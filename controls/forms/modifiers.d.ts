import 'vue'

declare module 'vue' {
  interface ComponentCustomProps {
    /** Vue applies `v-model.trim` to any component, but Vant's fields don't declare the prop that carries it. */
    modelModifiers?: { trim?: true }
    /** Falls through to the root element. */
    inert?: boolean
  }
}
