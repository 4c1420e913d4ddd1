import { $frame } from '@/core/backend/frame'
import { currentSession } from '@/core/backend/session'
import type { Code } from '@/core/values/codes'
import type { Amount } from '@/core/values/money'
import type { PetDate, PetRecord } from './petRecord'

export interface PetKey {
  MemberID: Code
  PetNO: Code
}

/** The backend sends the coded fields of this list as they are to be shown. */
export type PetRow = Pick<PetKey, 'PetNO'> &
  Pick<PetRecord, 'PetName' | 'PetSex' | 'SpecieTypeDesc' | 'Sterilize' | 'Vaccine'> &
  Pick<PetRecord, 'BirthDate' | 'NextVaccineDate' | 'NextInsideExpellingInsectsDate' | 'NextOutExpellingInsectsDate'>

export type PetPost = (PetRecord & { UpdateFlag: 'I' | 'U' }) | (Partial<PetKey> & { UpdateFlag: 'D' })

export interface PetOrder {
  PaperNO: string
  CreateDate: string
  RelContentName: string
  SalePriceMoney: Amount
}

export type DuePet = PetKey & Pick<PetRecord, 'UserName' | 'PetName' | PetDate> & { Mobile: string }

export const listPets = (MemberID: Code) => $frame.getStdQueryData<PetRow>('APP_MemberPetStd', { MemberID })

export const loadPet = (key: Partial<PetKey>) => $frame.getDataObjectData<PetRecord>('APP_MemberPetDos', key)

export const modifyPet = (form: PetPost) => $frame.postBusiness('APP_MemberPetModify', form)

export const listPetOrders = (key: Partial<PetKey>) => $frame.getStdQueryData<PetOrder>('APP_MemberPetOrderStd', key)

const REMINDERS = {
  vaccine: { query: 'App_PetVaccineStd', contact: 'APP_MemberPetVaccineContact' },
  rabies: { query: 'App_PetRabiesStd', contact: 'APP_MemberPetRabiesContact' },
  expell: { query: 'App_PetExpellStd', contact: 'APP_MemberPetExpellContact' },
}

/** What a pet can be due for. `expell` is deworming. */
export type Care = keyof typeof REMINDERS

export const listDuePets = (care: Care, paging: { start: number; length: number }) =>
  $frame.getStdQueryData<DuePet>(REMINDERS[care].query, { ...paging, StoreID: currentSession().storeID })

export const markReminded = (care: Care, { MemberID, PetNO }: PetKey) =>
  $frame.postBusiness(REMINDERS[care].contact, { MemberID, PetNO })
