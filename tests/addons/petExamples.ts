/*
 * Lists the states in which the pet pages are shown, all under one account. The member and the pet
 * are asked when an example runs, so no IDs stand here.
 */
import { accounts } from '@/demo-backend/accounts'
import { ask, type Examples, type Page } from '../support'

const account = accounts.pets.owner

async function regularPet(page: Page) {
  const members = await ask(page, 'App_V2AllMember')
  // Sorted downwards, so the member with the highest Day_Number is taken.
  const [{ MemberID, UserName, Mobile }] = members.sort((a, b) => b.Day_Number - a.Day_Number)
  const [{ PetNO, PetName }] = await ask(page, 'APP_MemberPetStd', { MemberID })
  return { MemberID, UserName, Mobile, PetNO, PetName, UpdateFlag: 'U' }
}

export const petExamples: Examples = {
  pet_info_list: { account, params: regularPet },
  pet_info_detail: [
    { account, params: regularPet },
    { name: 'care', account, params: { UpdateFlag: 'I' }, act: (screen) => screen.getByRole('tab').last().click() },
  ],
  pet_order_list: { account, params: regularPet },
  pet_remind_vaccine: { account },
  pet_remind_rabies: { account },
  pet_remind_expell: { account },
}
