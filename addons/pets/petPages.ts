import { openTabLayout } from '@/core/ui/windows'
import type { PetKey } from './pets'

type NamedPet = PetKey & { PetName: string }

export const openPetProfile = ({ MemberID, PetNO, PetName }: NamedPet) =>
  openTabLayout({ name: 'pet_info_detail', title: PetName, pageParam: { MemberID, PetNO, PetName, UpdateFlag: 'U' } })

export const openPetOrders = ({ MemberID, PetNO, PetName }: NamedPet) =>
  openTabLayout({ name: 'pet_order_list', title: PetName, pageParam: { MemberID, PetNO, PetName } })
