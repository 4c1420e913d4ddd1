/** "Name - mobile", or just the one that is known. */
export const memberLabel = ({ UserName, Mobile }: { UserName?: string; Mobile?: string }) =>
  [UserName, Mobile].filter(Boolean).join(' - ')
