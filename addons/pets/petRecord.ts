import type { Code } from '@/core/values/codes'

export interface PetRecord {
  PetNO?: Code
  MemberID: Code
  /** The owner, as the editor shows it. */
  UserName: string
  PetName: string
  PetSex: Code
  Sterilize: Code
  SpecieTypeDesc: string
  BirthDate: string
  IDCard: string
  Color: string
  /** In kilograms. */
  Weight: Code
  Height: Code
  /** One plain URL, or empty. */
  Pic: string
  Memo: string
  Vaccine: Code
  PrevVaccineDate: string
  NextVaccineDate: string
  NextRabiesVaccineDate: string
  ExpellingInsects: Code
  PrevExpellingInsectsDate: string
  NextInsideExpellingInsectsDate: string
  NextOutExpellingInsectsDate: string
}

export type PetDate = keyof PetRecord & `${string}Date`

/** The text keys of each coded field, in the order of its codes, which start at 1. */
export const CHOICES = {
  PetSex: ['sexUnknown', 'sexMale', 'sexFemale'],
  Sterilize: ['sterilizeUnknown', 'sterilized', 'notSterilized'],
  Vaccine: [
    'vaccineUnknown',
    'vaccineNotVaccinated',
    'vaccineVaccinated',
    'vaccineFirstDose',
    'vaccineSecondDose',
    'vaccineThirdDose',
    'vaccineRabies',
    'vaccineBooster',
  ],
  ExpellingInsects: ['expellUnknown', 'expellNotDone', 'expellDone'],
} as const

const UNKNOWN = 1
const UNKNOWN_SPECIES = '未知'

/** The species is stored as a Chinese word, whatever the language of the screen. */
export const SPECIES = {
  未知: 'speciesUnknown',
  猫: 'speciesCat',
  犬: 'speciesDog',
  马: 'speciesHorse',
  兔: 'speciesRabbit',
  猴: 'speciesMonkey',
  牛: 'speciesCow',
  鼠: 'speciesMouse',
  鸟: 'speciesBird',
  鱼: 'speciesFish',
  异宠: 'speciesExotic',
  其它: 'speciesOther',
} as const

export const blankPet = (MemberID: Code, UserName: string): PetRecord => ({
  MemberID,
  UserName,
  PetName: '',
  PetSex: UNKNOWN,
  Sterilize: UNKNOWN,
  SpecieTypeDesc: UNKNOWN_SPECIES,
  BirthDate: '',
  IDCard: '',
  Color: '',
  Weight: 0,
  Height: 0,
  Pic: '',
  Memo: '',
  Vaccine: UNKNOWN,
  PrevVaccineDate: '',
  NextVaccineDate: '',
  NextRabiesVaccineDate: '',
  ExpellingInsects: UNKNOWN,
  PrevExpellingInsectsDate: '',
  NextInsideExpellingInsectsDate: '',
  NextOutExpellingInsectsDate: '',
})

/** A stored pet for the editor. Codes may arrive as text, which no radio button would match. */
export const petDraft = (pet: PetRecord, MemberID: Code): PetRecord => ({
  ...pet,
  MemberID,
  Pic: pet.Pic || '',
  SpecieTypeDesc: pet.SpecieTypeDesc || UNKNOWN_SPECIES,
  PetSex: Number(pet.PetSex) || UNKNOWN,
  Sterilize: Number(pet.Sterilize) || UNKNOWN,
  Vaccine: Number(pet.Vaccine) || UNKNOWN,
  ExpellingInsects: Number(pet.ExpellingInsects) || UNKNOWN,
})

/** When a pet is next to be dewormed, inside or outside, whichever comes first. */
export const nextDeworming = ({
  NextInsideExpellingInsectsDate,
  NextOutExpellingInsectsDate,
}: Partial<Pick<PetRecord, 'NextInsideExpellingInsectsDate' | 'NextOutExpellingInsectsDate'>>) =>
  [NextInsideExpellingInsectsDate, NextOutExpellingInsectsDate].filter(Boolean).sort()[0]
