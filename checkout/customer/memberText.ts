import type { Customer } from './useMemberChoice'

/** Returns a member's name and mobile number, as a form shows the member who was chosen. */
export const memberText = ({ UserName, Mobile }: Customer) => [UserName, Mobile].filter(Boolean).join(' - ')
