import { expect, it } from 'vitest'
import { blankPet, nextDeworming, petDraft } from './petRecord'

it('reads codes as numbers, takes the opener’s member, and keeps fields that the editor does not know', () => {
  const stored = {
    ...blankPet('M1', 'Ida'),
    PetSex: '2',
    Sterilize: '3',
    Vaccine: '8',
    ExpellingInsects: '',
    SpecieTypeDesc: '',
    Chip: 'A7',
  }
  expect(petDraft(stored, 'M2')).toMatchObject({
    MemberID: 'M2',
    PetSex: 2,
    Sterilize: 3,
    Vaccine: 8,
    ExpellingInsects: 1,
    SpecieTypeDesc: '未知',
    Chip: 'A7',
  })
})

it.each([
  { inside: '2026-03-01', outside: '2026-02-01', next: '2026-02-01' },
  { inside: '2026-01-15', outside: '2026-02-01', next: '2026-01-15' },
  { inside: '2026-03-01', outside: '', next: '2026-03-01' },
  { inside: '', outside: '', next: undefined },
])('is next to be dewormed on $next: inside on $inside, outside on $outside', ({ inside, outside, next }) => {
  expect(nextDeworming({ NextInsideExpellingInsectsDate: inside, NextOutExpellingInsectsDate: outside })).toBe(next)
})
