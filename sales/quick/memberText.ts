import type { Customer } from '@/checkout/customer/useMemberChoice'

/** A member as the forms of the quick sales name one. */
export const memberText = ({ UserName, Mobile }: Customer) => [UserName, Mobile].filter(Boolean).join(' - ')
