import { expect, it } from 'vitest'
import { blankPet, petDraft } from './petRecord'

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
