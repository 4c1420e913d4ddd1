import { onBeforeUnmount, onMounted, ref, type Ref } from 'vue'

const NEAR = '800px 0px'

/** Becomes true when the user comes near an element, and stays so: most of a long list is never looked at. */
export function useNearView(element: Readonly<Ref<Element | null>>, isFirst: boolean) {
  const isNear = ref(isFirst)
  const observer = new IntersectionObserver(
    (entries) => {
      if (!entries.some(({ isIntersecting }) => isIntersecting)) return
      isNear.value = true
      observer.disconnect()
    },
    // In a frame, the margin counts only around its own document.
    { root: document, rootMargin: NEAR },
  )
  onMounted(() => element.value && !isNear.value && observer.observe(element.value))
  onBeforeUnmount(() => observer.disconnect())
  return isNear
}
