import type { Field } from 'vant'

/**
 * What a control that is a field of the kit passes on to it: label, placeholder, alignment, listeners and so on. Behind
 * a `@vue-ignore` the control accepts them without declaring them, and they reach the field by themselves.
 */
export type FieldAttributes = Omit<
  InstanceType<typeof Field>['$props'],
  'modelValue' | 'onUpdate:modelValue' | 'value' | 'min' | 'max'
>
