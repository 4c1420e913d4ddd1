import 'vue'

declare module 'vue' {
  // Vue applies `v-model.trim` to any component, but Vant's fields don't declare the prop that carries it.
  interface ComponentCustomProps {
    modelModifiers?: { trim?: true }
  }
}
