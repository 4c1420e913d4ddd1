import type { Plugin } from 'vite'

/** Vant marks up a picker's wheel as a list, but its children are buttons. Screen readers would announce an empty list. */
export function kitWheels(): Plugin {
  return {
    name: 'kit-wheels',
    enforce: 'pre',
    transform: {
      filter: { id: /\/vant\/es\/picker\/PickerColumn\.mjs$/ },
      handler: (code) => ({ code: code.replace(/(?<=_createVNode\()"(ul|li)"/g, '"div"'), map: null }),
    },
  }
}
