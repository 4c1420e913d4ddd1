import type { Field } from 'vant'

/**
 * What a control that is a field of the kit passes on to it: label, placeholder, alignment, listeners and so on. A
 * control takes them in without declaring them: `defineProps<Own & /* @vue-ignore *\/ FieldAttributes>()`.
 */
export type FieldAttributes = Omit<
  InstanceType<typeof Field>['$props'],
  'modelValue' | 'onUpdate:modelValue' | 'value' | 'min' | 'max'
>
