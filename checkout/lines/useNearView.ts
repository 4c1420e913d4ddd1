import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

const NEAR = '800px 0px'

/** Turns true once the element is near the viewport and stays true, so that long lists can render lazily. */
export function useNearView(element: Readonly<Ref<Element | null>>, isFirst: boolean) {
  const isNear = ref(isFirst)
  const observer = new IntersectionObserver(
    (entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      isNear.value = true
      observer.disconnect()
    },
    // Inside an iframe, `rootMargin` only works if the root is the iframe's own document.
    { root: document, rootMargin: NEAR },
  )
  onMounted(() => element.value && !isNear.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return isNear
}
