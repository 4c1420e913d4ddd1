/*
 * Opens an editor on a stored record, sends a second write to the same record while the editor
 * stands open, then saves the user's own change and polls the backend until both changes are
 * there. Each scene brings an account and a function that looks up the ids and returns the two
 * changes, the way to read the record and the expected result; one loop turns the scenes into
 * tests. The editor must have rendered before the other write goes out, or it could simply load
 * the newer record. Two further tests cover a record that can't be read again or is gone, where no
 * save may be posted.
 */
import { cardDraftOf } from '@/catalogue/cards/cardDraft'
import { cardForm } from '@/catalogue/cards/cardPayload'
import { packageDraftOf, packageForm } from '@/catalogue/packages/packageDraft'
import { accounts } from '@/demo-backend/accounts'
import { readPictures, writePictures } from '@/core/values/percentEscape'
import { newMember, recentServiceLog } from '../members/editing'
import { answer, ask, askRecord, currentSession, expect, front, logInAs, loseRequest, open, post } from '../support'
import { postsOf, tap, test, toast, today, type Page } from '../support'

/** An editor that is open while a colleague stores another field of the same record. */
interface Scene {
  /**
   * The name and the parameters that `open` gets. The parameters hold what the editor needs to
   * find the record, so they have to point at the same record as `theirs` and `stored`.
   */
  editor: string
  parameters: object
  /**
   * A function and not a promise, so that nothing is sent while the scene is prepared. It posts
   * through the same page as the user, so one sign-in plays both people.
   */
  theirs: () => Promise<unknown>
  /** The field that the user changes, and to what. For other pages, all that the user does. */
  mine: [field: string, text: string] | (() => Promise<unknown>)
  /**
   * Called again on each poll, so it has to ask the backend each time and not hand out an earlier
   * answer.
   */
  stored: () => Promise<unknown>
  /**
   * Compared with `toMatchObject`: an object may leave out fields that don't matter, but a plain
   * array has to match in length and order.
   */
  both: Record<string, unknown> | unknown[]
}

/**
 * Asks for a slice of one row. With no member at all this gives undefined, and the scenes that
 * destructure it stop there.
 */
const member = async (page: Page) => (await ask(page, 'App_V2AllMember', { start: 0, length: 1 }))[0]

/**
 * The key ends up in the title of the test. `prepare` asks the backend through the page, so it can
 * run only after the account has logged in.
 */
const scenes: Record<string, [account: string, prepare: (page: Page) => Promise<Scene>]> = {
  'a service': [
    accounts.salon.owner,
    async (page) => {
      // Takes the first service of the list. An empty list makes the destructuring throw before an
      // editor is opened.
      const [{ ProjectID }] = await ask(page, 'APP_V2MService', { Tag: 0 })
      return {
        editor: 'data_setting_goods_service_detail',
        parameters: { UpdateFlag: 'U', ProjectID },
        // Sends the price alone beside the key, while the user changes the name. An editor that
        // posted back the price it had loaded would undo the 77.
        theirs: () => post(page, 'APP_V2MServiceModify', { UpdateFlag: 'U', ProjectID, Price: 77 }),
        mine: ['Service name', 'Long massage'],
        stored: () => askRecord(page, 'APP_V2MService', { ProjectID }),
        both: { ProjectDesc: 'Long massage', Price: 77 },
      }
    },
  ],
  'a dish': [
    accounts.bistro.owner,
    async (page) => {
      const [{ GoodsID }] = await ask(page, 'APP_V2MGoods', { Tag: 0 })
      return {
        editor: 'data_setting_goods_goods_detail_canyin',
        parameters: { UpdateFlag: 'U', GoodsID },
        theirs: () => post(page, 'APP_V2MGoodsModify', { UpdateFlag: 'U', GoodsID, Price: 7.7 }),
        mine: ['Product name', 'Green soup'],
        stored: () => askRecord(page, 'APP_V2MGoods', { GoodsID }),
        both: { GoodsDesc: 'Green soup', Price: 7.7 },
      }
    },
  ],
  'a prepaid card': [
    accounts.salon.owner,
    async (page) => {
      const [{ CardID }] = await ask(page, 'APP_V2MDebitCard', { Tag: 0 })
      const stored = () => askRecord(page, 'APP_V2MDebitCard', { CardID })
      return {
        editor: 'data_setting_goods_debitcard_detail',
        parameters: { UpdateFlag: 'U', CardID },
        async theirs() {
          // The form is built from the whole card, so the draft comes from a fresh read and only
          // one price in it is altered.
          const draft = cardDraftOf(await stored())
          // The price changes in the first tier, and the expected result wants 777 and the user's
          // 33 in one and the same tier. Merging whole tiers instead of their fields would lose
          // one of them.
          draft.tiers[0]!.CardSalePrice = 777
          await post(page, 'APP_V2MDebitcardModify', { UpdateFlag: 'U', CardID, ...cardForm(draft) })
        },
        mine: ['Bonus balance', '33'],
        stored,
        both: { $1: expect.arrayContaining([expect.objectContaining({ CardSalePrice: 777, CardGiveAmount: 33 })]) },
      }
    },
  ],
  'a package': [
    accounts.salon.owner,
    async (page) => {
      const [{ CardID }] = await ask(page, 'APP_V2MTimes', { Tag: 0 })
      const stored = () => askRecord(page, 'APP_V2MTimes', { CardID })
      return {
        editor: 'data_setting_goods_times_detail',
        parameters: { UpdateFlag: 'U', CardID },
        async theirs() {
          const draft = packageDraftOf(await stored())
          // `SalePrice` stands after the spread, so 777 wins over a price that the form may carry.
          await post(page, 'APP_V2MTimesModify', { UpdateFlag: 'U', CardID, ...packageForm(draft), SalePrice: 777 })
        },
        mine: ['Session package name', 'Ten visits'],
        stored,
        both: { CardDesc: 'Ten visits', SalePrice: 777 },
      }
    },
  ],
  'an employee who was let go': [
    accounts.salon.owner,
    async (page) => {
      const employees = await ask(page, 'APP_V2MEmployee', { Tag: 0 })
      // Finds the employee whose `Mail` equals the name of the demo account, so the scene doesn't
      // depend on the order of the list.
      const { EmployeeID } = employees.find(({ Mail }) => Mail === accounts.salon.employee)
      const stored = () => askRecord(page, 'APP_V2MEmployee', { EmployeeID, UpdateFlag: 'U' })
      return {
        editor: 'data_setting_store_employee_detail',
        parameters: { UpdateFlag: 'U', EmployeeID },
        // The stored record is spread first, so the flag and `Tag` replace what was read. The
        // editor was opened before this, and sending its older `Tag` back would undo the 2.
        theirs: async () => post(page, 'EmployeeModify', { ...(await stored()), UpdateFlag: 'U', Tag: 2 }),
        mine: ['Display name', 'Jo'],
        stored,
        both: { NickName: 'Jo', Tag: 2 },
      }
    },
  ],
  'a pet': [
    accounts.pets.owner,
    async (page) => {
      const members = await ask(page, 'App_V2AllMember')
      // Sorts downwards, so the member with the largest `Day_Number` comes first: 3, 10, 7 becomes
      // 10, 7, 3. That member must have a pet, or the next line throws.
      const [{ MemberID }] = members.sort((a, b) => b.Day_Number - a.Day_Number)
      const [{ PetNO }] = await ask(page, 'APP_MemberPetStd', { MemberID })
      const stored = () => askRecord(page, 'APP_MemberPetDos', { MemberID, PetNO })
      // Read once and used for both the write and the expectation, so the two can't differ.
      const PrevVaccineDate = await today(page)
      return {
        editor: 'pet_info_detail',
        parameters: { UpdateFlag: 'U', MemberID, PetNO },
        theirs: async () =>
          post(page, 'APP_MemberPetModify', { ...(await stored()), UpdateFlag: 'U', PrevVaccineDate }),
        mine: ['Color', 'Brown'],
        stored,
        both: { Color: 'Brown', PrevVaccineDate },
      }
    },
  ],
  'a vehicle': [
    accounts.carCare.owner,
    async (page) => {
      const [{ CarID }] = await ask(page, 'App_CarListAll', { Keyword: '', start: 0, length: 1 })
      const stored = () => askRecord(page, 'App_CarInfo', { CarID })
      return {
        editor: 'qmei_car_modify',
        parameters: { UpdateFlag: 'U', CarID },
        theirs: async () => post(page, 'APP_MemberCarModify', { ...(await stored()), UpdateFlag: 'U', KM: 77777 }),
        mine: ['Body Color', 'Silver'],
        stored,
        both: { CarColor: 'Silver', KM: 77777 },
      }
    },
  ],
  'the notes of a member': [
    accounts.salon.owner,
    async (page) => {
      const { MemberID } = await member(page)
      return {
        editor: 'member_detail_modify',
        parameters: { MemberID },
        // Here both people write the same field, so neither text may replace the other. The
        // expected notes are the colleague's text, an empty line, then the user's.
        theirs: () => post(page, 'APP_MemberModify', { MemberID, Memo: 'Allergic to latex' }),
        mine: ['Notes', 'Likes tea'],
        stored: () => askRecord(page, 'APP_V2MemberModify', { MemberID }),
        both: { Memo: 'Allergic to latex\n\nLikes tea' },
      }
    },
  ],
  'body data': [
    accounts.salon.owner,
    async (page) => {
      const { MemberID } = await member(page)
      // The write, the editor and the read all name this day, so they meet in one row whatever day
      // the test runs on.
      const ChargeDay = '2025-05-01'
      return {
        editor: 'member_detail_bodyDesc_modify',
        parameters: { MemberID, ChargeDay },
        // `Body4` goes out as the number 71 and is expected back as the text '71' in `BodyDesc4`;
        // the user's weight is expected in `BodyDesc1`.
        theirs: () => post(page, 'App_MemberBodyModify', { MemberID, ChargeDay, Body4: 71 }),
        mine: ['Weight (kg)', '52'],
        stored: async () => (await askRecord(page, 'App_MemberBody', { MemberID, ChargeDay })).$2[0],
        both: { BodyDesc1: '52', BodyDesc4: '71' },
      }
    },
  ],
  'a service log': [
    accounts.salon.owner,
    async (page) => {
      const log = await recentServiceLog(page)
      const { MemberID, ChargeDay, Memo, BeforePic } = log
      const AfterPic = writePictures(['/after.png'])
      return {
        editor: 'member_service_log_modify',
        parameters: { MemberID, ChargeDay, Memo, BeforePics: readPictures(BeforePic), AfterPics: [] },
        // The editor was opened with an empty `AfterPics`. If it sent that list back unchanged,
        // the colleague's picture would be gone.
        theirs: () => post(page, 'APP_MemberServiceLogModify', { MemberID, ChargeDay, AfterPic }),
        mine: ['Enter service care notes', 'Dry skin at the temples'],
        // Asks without a day, so the log under test has to be the member's first row.
        stored: async () => (await ask(page, 'App_V2MemberServiceLog', { MemberID }))[0],
        both: { Memo: 'Dry skin at the temples', BeforePic, AfterPic },
      }
    },
  ],
  'the plates of a member': [
    accounts.beauty.owner,
    async (page) => {
      // A new member with one known plate, because the expected list is exact: one plate too many
      // or in another place fails the scene.
      const { MemberID } = await newMember(page, { PlateNum: '京A11111' })
      const plates = async () => (await askRecord(page, 'APP_V2MemberDetailPlatenum', { MemberID })).$1
      return {
        editor: 'member_detail_platenum_platenum',
        parameters: { MemberID },
        // Sends the old plate along with the new one, as `Value` is a list of plates and not one
        // addition.
        theirs: () => post(page, 'APP_V2MemberPlatenumModify', { MemberID, Value: ['京A11111', '京B22222'] }),
        async mine() {
          await tap(page, 'Add License Plate')
          await answer(page, 'Enter manually')
          const keyboard = front(page).getByRole('dialog', { name: 'Plate no.' })
          // Spreads the plate into single keys: 沪, C, 3, 3, 3, then Done. The exact name keeps a
          // key from matching a button whose name merely contains it.
          for (const key of [...'沪C333', 'Done'])
            await keyboard.getByRole('button', { name: key, exact: true }).last().click()
        },
        stored: plates,
        both: [{ Value: '京A11111' }, { Value: '京B22222' }, { Value: '沪C333' }],
      }
    },
  ],
  'a month of shifts': [
    accounts.salon.owner,
    async (page) => {
      const { storeID: StoreID } = await currentSession(page)
      const day = await today(page)
      // Cuts the day to its month: '2025-05-01' gives '2025-05'.
      const Month = day.slice(0, 7)
      const save = (shifts: object[]) =>
        post(page, 'APP_EmployeeScheduleModify', { StoreID, Month, json_data: JSON.stringify(shifts) })
      const stored = async () => (await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })).$3
      await save([])
      const [first, second] = (await askRecord(page, 'APP_EmployeeSchedule', { StoreID, Month })).$1
      // Serves as the colleague's payload and as the expected row. The user picks 'Day off' on the
      // screen, which therefore has to be stored as '-1' too.
      const dayOff = ({ EmployeeID }: { EmployeeID: string }) => ({ EmployeeID, ChargeDay: day, ScheduleNO: '-1' })
      return {
        editor: 'data_setting_store_employee_schedule_index',
        parameters: {},
        theirs: () => save([dayOff(second)]),
        async mine() {
          // Finds the cell by employee, weekday and day of the month. For '2025-05-01' the name
          // must go on with a word, then '01:'.
          const cell = new RegExp(`^${first.UserName}, \\w+ ${day.slice(8)}:`)
          await front(page).getByRole('button', { name: cell }).click()
          await front(page).getByRole('option', { name: 'Day off' }).click()
          await front(page)
            .getByRole('button', { name: /^Save changes/ })
            .click()
        },
        stored,
        both: expect.arrayContaining([first, second].map((row) => expect.objectContaining(dayOff(row)))),
      }
    },
  ],
  'the recipients of a campaign': [
    accounts.beauty.owner,
    async (page) => {
      const tasks = await ask(page, 'MerchantSMSLianLuStd', { BegDate: '2000-01-01', EndDate: '2999-01-01' })
      // Picks a task with `Tag` 0, which `stored` below counts as a draft.
      const { PaperNO, TemplateID } = tasks.find(({ Tag }) => Tag === 0)
      const stored = () => askRecord(page, 'SMSLianLuTaskDos', { PaperNO })
      const [first, ...others] = (await stored()).$1.map(({ Mobile }: { Mobile: string }) => Mobile)
      // With a single recipient the colleague's cut to the first one would change nothing, and the
      // scene would prove nothing.
      expect(others).not.toEqual([])
      return {
        editor: 'sms_marketing_detail_index',
        parameters: { UpdateFlag: 'U', PaperNO },
        theirs: () => post(page, 'SMSLianLuTaskModify', { UpdateFlag: 'U', PaperNO, TemplateID, Mobile: [first] }),
        async mine() {
          const recipients = front(page).getByLabel('Mobile Numbers')
          // Adds a number to the old list. With A and B stored, the user has A, B and the new one,
          // the colleague leaves A, and the merged field must read A and the new one: B stays
          // removed.
          await recipients.fill(`${await recipients.inputValue()}; 13800000001`)
          await tap(page, 'Save and Send')
          await expect(page.getByRole('alertdialog')).toContainText('changed elsewhere')
          await answer(page)
          await expect(recipients).toHaveValue(`${first}; 13800000001`)
          // The first attempt ended in the dialog about the change, so the merged list needs a
          // second one to go out.
          await tap(page, 'Save and Send')
        },
        async stored() {
          const task = await stored()
          // A `Tag` of 0 or none counts as a draft. The scene expects false, so it ends only when
          // the campaign has left that state.
          return { ...task, isDraft: !task.Tag }
        },
        both: { $1: [{ Mobile: first }, { Mobile: '13800000001' }], isDraft: false },
      }
    },
  ],
  'the settings': [
    accounts.salon.owner,
    async (page) => ({
      editor: 'data_setting_systemConfig_index',
      parameters: {},
      theirs: () => post(page, 'PC_MerchantConfigModify', { Code: ['StockBatchNearExpireDays'], Value: ['77'] }),
      mine: ['Birthday reminder (days before)', '33'],
      async stored() {
        const rows = await ask(page, 'APP_MerchantConfig')
        // Turns the rows into one object by code, with values as text, so that 77 and '77' compare
        // alike.
        return Object.fromEntries(rows.map(({ Code, Value }) => [Code, String(Value)]))
      },
      both: { StockBatchNearExpireDays: '77', BirthCount: '33' },
    }),
  ],
}

for (const [record, [account, prepare]] of Object.entries(scenes)) {
  test(`two people change ${record}, and both changes are kept`, async ({ page }) => {
    await logInAs(page, account)
    const { editor, parameters, theirs, mine, stored, both } = await prepare(page)
    await open(page, editor, parameters)
    if (mine instanceof Function) {
      // A scene with its own steps names no field to wait for, so the first button is the sign
      // that the editor has rendered.
      await expect(front(page).getByRole('button').first()).toBeVisible()
      await theirs()
      await mine()
    } else {
      const [name, text] = mine
      const field = front(page).getByRole('textbox', { name, exact: true }).first()
      // The field must be on the screen before the colleague writes; otherwise the editor might
      // load the new value and there would be nothing to merge.
      await expect(field).toBeVisible()
      await theirs()
      await field.fill(text)
      // `count` looks once and doesn't wait, which is enough because the editor has rendered by
      // now. Editors without a plain 'Save' button are saved through `answer`.
      if (await front(page).getByRole('button', { name: 'Save', exact: true }).count()) await tap(page, 'Save')
      else await answer(page, 'Save')
      await answer(page)
    }
    // The click returns before the save is stored, so the record is read repeatedly until it
    // matches.
    await expect.poll(stored).toMatchObject(both)
  })
}

test('nothing is saved over a record that can’t be read again, or that a colleague has deleted', async ({ page }) => {
  await logInAs(page, accounts.salon.owner)
  const [{ ProjectID }] = await ask(page, 'APP_V2MService', { Tag: 0 })
  // Collects from before the editor opens until the end, so the empty list at the bottom covers
  // both attempts to save.
  const posts = postsOf(page, 'APP_V2MServiceModify')
  await open(page, 'data_setting_goods_service_detail', { UpdateFlag: 'U', ProjectID })
  const name = front(page).getByRole('textbox', { name: 'Service name' })
  await name.fill('Long massage')
  async function save() {
    await tap(page, 'Save')
    await answer(page)
  }
  // Set only after the editor has loaded, so that the lost request is the one that saving makes to
  // read the service again.
  await loseRequest(page, 'APP_V2MService')
  await save()
  await expect(toast(page, /network/i)).toBeVisible()
  await post(page, 'MerchantProjectDel', { ProjectID })
  await save()
  await expect(toast(page, 'This is not in the catalogue any more.')).toBeVisible()
  await expect(name).toHaveValue('Long massage')
  expect(posts).toEqual([])
})

test('a pet that the backend finds no more is not saved', async ({ page, expectFailure }) => {
  await logInAs(page, accounts.pets.owner)
  const members = await ask(page, 'App_V2AllMember')
  const [{ MemberID }] = members.sort((a, b) => b.Day_Number - a.Day_Number)
  const [{ PetNO }] = await ask(page, 'APP_MemberPetStd', { MemberID })
  const posts = postsOf(page, 'APP_MemberPetModify')
  await open(page, 'pet_info_detail', { UpdateFlag: 'U', MemberID, PetNO })
  await front(page).getByRole('textbox', { name: 'Color' }).fill('Brown')
  // The editor has its data by now, so only the later read gets this answer: a success without a
  // record, which must stop the save just as an error would.
  await page.route('**/APP_MemberPetDos?*', (route) => route.fulfill({ json: { success: true, data: null } }))
  expectFailure(/not stored any more/)
  await answer(page, 'Save')
  await answer(page)
  await expect(toast(page, 'Operation failed')).toBeVisible()
  expect(posts).toEqual([])
})
