// Written by build/components.ts.
import 'vant'

declare module 'vue' {
  export interface GlobalComponents {

  }
}
