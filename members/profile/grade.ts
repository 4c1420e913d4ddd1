import type { Grade, MemberGrade } from './memberRecord'

export const gradeOptions = (grades: Grade[] = []) =>
  grades.map(({ GradeNO, GradeDesc }) => ({ value: GradeNO, text: GradeDesc }))

const dayOf = (stored: string) => stored.slice(0, 'YYYY-MM-DD'.length)

/** Either day may be missing, and both may be the same. */
export const endsBeforeItBegins = ({ GradeBegDate, GradeEndDate }: Omit<MemberGrade, 'GradeNO'>) =>
  !!GradeBegDate && !!GradeEndDate && dayOf(GradeEndDate) < dayOf(GradeBegDate)
