export interface Message {
  /** Rich text. */
  msg: string
  /** 1 from the user, 0 an answer. */
  contentType: number
}

/** How the messages of one side look. */
export interface SideOptions {
  avatar?: string
  position?: 'left' | 'right'
  /** An extra class of the bubble. */
  customClass?: string
}

export type FeedbackKind = 'like' | 'diss' | 'reAnswer' | 'feedback'
export const FEEDBACK_KINDS: FeedbackKind[] = ['like', 'diss', 'reAnswer', 'feedback']

export interface Feedback {
  type: FeedbackKind
  /** For "like" and "diss": 1 liked, -1 disliked, 0 neither. */
  value?: number
}

/** `index` is the place of the message in its transcript. */
export type FeedbackHandler = (feedback: Feedback & { index?: number }) => void
