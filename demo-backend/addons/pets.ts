import type { PetRecord } from '@/addons/pets/petRecord'
import type { DuePet, PetKey, PetOrder, PetPost, PetRow } from '@/addons/pets/pets'
import { mobileFor } from '../access'
import { sum } from '../amounts'
import { isSame, passes } from '../filters'
import { findMember } from '../members/members'
import { ORDER, type MerchantData, type Pet } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal, type Caller } from '../server'
import { addDays, today } from '../storeTime'
import { wordsOf } from '../words'

/** What the codes of each field mean, from code 1 on: in Chinese, and in English. */
const CODE_WORDS = {
  PetSex: ['未知,弟弟,妹妹', 'Unknown,Male,Female'],
  Sterilize: ['未知,已绝育,未绝育', 'Unknown,Neutered,Not neutered'],
  Vaccine: [
    '未知,未接种,已接种,已打首免,已打二免,已打三免,已打狂犬,已打加强疫苗',
    'Unknown,Not vaccinated,Vaccinated,First dose,Second dose,Third dose,Rabies,Booster',
  ],
} as const

/** Owners are reminded this many days before a date. */
const NOTICE_DAYS = 7

function findPet({ pets }: MerchantData, PetNO: unknown) {
  const pet = pets.find((pet) => isSame(pet.PetNO, PetNO))
  if (!pet) throw new Refusal('This pet is not known.')
  return pet
}

function withOwner(data: MerchantData, { employee }: Caller, pet: Pet) {
  const { UserName, Mobile } = findMember(data, pet.MemberID)
  return { ...pet, reminded: undefined, UserName, Mobile: mobileFor(employee, Mobile) }
}

answerQuery<PetRow>('APP_MemberPetStd', 'staff', ({ MemberID }, data) =>
  data.pets
    .filter((pet) => isSame(pet.MemberID, MemberID))
    .map((pet) => {
      function word(field: keyof typeof CODE_WORDS) {
        const [chinese, english] = CODE_WORDS[field]
        return wordsOf(data)(chinese, english).split(',')[pet[field] - 1] ?? ''
      }
      return { ...pet, PetSex: word('PetSex'), Sterilize: word('Sterilize'), Vaccine: word('Vaccine') }
    }),
)

answerObject<PetRecord>('APP_MemberPetDos', 'staff', ({ PetNO }, data, caller) =>
  withOwner(data, caller, findPet(data, PetNO)),
)

/** Phones in many countries have a decimal comma on their number keys. */
function measureOf(typed: unknown) {
  const value = Number(String(typed ?? '').replace(',', '.'))
  if (!Number.isFinite(value) || value < 0) throw new Refusal('Weight and height must be numbers.')
  return value
}

function readPet(data: MerchantData, form: PetRecord): Omit<Pet, 'PetNO'> {
  const text = (field: keyof PetRecord) => String(form[field] ?? '').trim()
  const code = (field: keyof PetRecord) => Number(form[field]) || 1
  if (!text('PetName')) throw new Refusal('The pet needs a name.')
  return {
    MemberID: findMember(data, form.MemberID).MemberID,
    PetName: text('PetName'),
    PetSex: code('PetSex'),
    Sterilize: code('Sterilize'),
    SpecieTypeDesc: text('SpecieTypeDesc'),
    BirthDate: text('BirthDate'),
    IDCard: text('IDCard'),
    Color: text('Color'),
    Weight: measureOf(form.Weight),
    Height: measureOf(form.Height),
    Pic: text('Pic'),
    Memo: text('Memo'),
    Vaccine: code('Vaccine'),
    PrevVaccineDate: text('PrevVaccineDate'),
    NextVaccineDate: text('NextVaccineDate'),
    NextRabiesVaccineDate: text('NextRabiesVaccineDate'),
    ExpellingInsects: code('ExpellingInsects'),
    PrevExpellingInsectsDate: text('PrevExpellingInsectsDate'),
    NextInsideExpellingInsectsDate: text('NextInsideExpellingInsectsDate'),
    NextOutExpellingInsectsDate: text('NextOutExpellingInsectsDate'),
  }
}

answerPost<PetPost>('APP_MemberPetModify', 'staff', (form, data) => {
  if (form.UpdateFlag === 'D') data.pets = data.pets.filter(({ PetNO }) => !isSame(PetNO, form.PetNO))
  else if (form.UpdateFlag === 'U') {
    const pet = findPet(data, form.PetNO)
    const edited = readPet(data, form)
    if (edited.MemberID !== pet.MemberID) delete pet.reminded // the new owner has not heard of any date yet
    Object.assign(pet, edited)
  } else data.pets.push({ ...readPet(data, form), PetNO: newID(data, 'Q') })
})

// An order is one row, with all of its lines that served the pet. They stay with the pet when its owner changes.
answerQuery<PetOrder>('APP_MemberPetOrderStd', 'staff', ({ PetNO }, { orders }) =>
  orders
    .filter(({ Tag }) => Tag !== ORDER.cancelled)
    .flatMap(({ PaperNO, CreateDate, lines }) => {
      const served = lines.filter((line) => line.PetNO?.includes(String(PetNO)))
      if (!served.length) return []
      const RelContentName = served.map((line) => line.RelContentName).join(', ')
      return { PaperNO, CreateDate, RelContentName, SalePriceMoney: sum(...served.map((line) => line.SalePrice)) }
    })
    .sort((a, b) => b.CreateDate.localeCompare(a.CreateDate)),
)

type DueDate = keyof NonNullable<Pet['reminded']>

function answerReminders(query: string, contact: string, dates: DueDate[]) {
  function dueDatesOf(pet: Pet, { store }: Caller) {
    const horizon = addDays(today(store), NOTICE_DAYS)
    return dates.filter((date) => pet[date] && pet[date] <= horizon && pet.reminded?.[date] !== pet[date])
  }

  answerQuery<DuePet>(query, 'staff', ({ StoreID }, data, caller) =>
    data.pets
      .filter(({ MemberID }) => passes(findMember(data, MemberID).StoreID, StoreID))
      .flatMap((pet) => {
        const [earliest] = dueDatesOf(pet, caller)
          .map((date) => pet[date])
          .sort()
        return earliest ? { pet, earliest } : []
      })
      .sort((a, b) => a.earliest.localeCompare(b.earliest))
      .map(({ pet }) => withOwner(data, caller, pet)),
  )

  answerPost<PetKey>(contact, 'staff', ({ PetNO }, data, caller) => {
    const pet = findPet(data, PetNO)
    for (const date of dueDatesOf(pet, caller)) pet.reminded = { ...pet.reminded, [date]: pet[date] }
  })
}

answerReminders('App_PetVaccineStd', 'APP_MemberPetVaccineContact', ['NextVaccineDate'])
answerReminders('App_PetRabiesStd', 'APP_MemberPetRabiesContact', ['NextRabiesVaccineDate'])
answerReminders('App_PetExpellStd', 'APP_MemberPetExpellContact', [
  'NextInsideExpellingInsectsDate',
  'NextOutExpellingInsectsDate',
])
