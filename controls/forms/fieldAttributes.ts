import type { Field } from 'vant'

/**
 * The props that a control passes on to its Vant field: label, placeholder, rules, listeners and so on. Marked with
 * `@vue-ignore`, they are type-checked but not declared, so they fall through to the field as attributes.
 */
export type FieldAttributes = Omit<
  InstanceType<typeof Field>['$props'],
  'modelValue' | 'onUpdate:modelValue' | 'value' | 'min' | 'max'
>
