// Units and follow-ups: small lists that the catalogue's editors pick from.

import type { TrackTemplateRecord, TrackTemplateRow } from '@/catalogue/followUps/followUps'
import type { SpecRecord } from '@/catalogue/specs/specs'
import { isSame, passes } from '../filters'
import { numberOf, rowsOf } from '../forms'
import type { MerchantData } from '../model'
import { newID } from '../numbers'
import { answerObject, answerPost, answerQuery, Refusal } from '../server'

/**
 * Returns the stored item itself and not a copy, so callers change the list's entry by assigning
 * to the result. An unknown ID is refused here, which spares them a check for undefined.
 */
function findIn<Item extends object>(items: Item[], key: keyof Item, id: unknown): Item {
  const item = items.find((item) => isSame(item[key], id))
  if (!item) throw new Refusal('This is not in the list any more.')
  return item
}

answerQuery<SpecRecord>('APP_V2MSpec', 'staff', ({ Type }, { specUnits }) =>
  specUnits.filter((unit) => passes(unit.Type, Type)),
)
answerObject<SpecRecord>('APP_V2MSpec', 'staff', ({ SpecNO }, { specUnits }) => findIn(specUnits, 'SpecNO', SpecNO))
answerPost('APP_V2MSpecModify', 'manager', ({ UpdateFlag, SpecNO, SpecDesc, Type }, data) => {
  // Renaming an unknown unit is refused, while deleting one changes nothing. A rename leaves Type
  // as it was. Deleting assigns a new array, so it has to go through `data`.
  if (UpdateFlag === 'I') data.specUnits.push({ SpecNO: newID(data, 'U'), SpecDesc, Type: numberOf(Type) })
  else if (UpdateFlag === 'D') data.specUnits = data.specUnits.filter((unit) => !isSame(unit.SpecNO, SpecNO))
  else findIn(data.specUnits, 'SpecNO', SpecNO).SpecDesc = SpecDesc
})

const findFollowUp = ({ trackTemplates }: MerchantData, id: unknown) => findIn(trackTemplates, 'TrackTemplateID', id)

// List rows go without their stages, which come with the single record below.
answerQuery<TrackTemplateRow>('APP_V2Track', 'staff', ({ Type }, { trackTemplates }) =>
  trackTemplates.filter((template) => passes(template.Type, Type)).map(({ stages: _, ...template }) => template),
)
answerObject<TrackTemplateRecord>('APP_V2MTrack', 'staff', ({ TrackTemplateID }, data) => {
  const { stages: $1, ...template } = findFollowUp(data, TrackTemplateID)
  return { ...template, $1 }
})
answerPost('APP_V2TrackModify', 'manager', (form, data) => {
  const { UpdateFlag, TrackTemplateID, TrackTemplateDesc } = form
  if (UpdateFlag === 'D') {
    // Checked before the removal so that no service is left pointing at a missing template.
    // SaleTag isn't looked at, so a service marked as deleted blocks this too.
    if (data.services.some((service) => isSame(service.TrackTemplateID, TrackTemplateID))) {
      throw new Refusal('A service still uses this template.')
    }
    data.trackTemplates = data.trackTemplates.filter((template) => !isSame(template.TrackTemplateID, TrackTemplateID))
    return
  }
  // The form's stages replace the stored ones as a whole, so a stage that isn't sent is gone after
  // an update.
  const stages = rowsOf(form, ['Day', 'Content', 'NonMemberContent']).map(({ Day, Content, NonMemberContent }) => ({
    Day: numberOf(Day),
    Content,
    NonMemberContent,
  }))
  // Any flag besides 'U' and 'D' ends up adding a template.
  if (UpdateFlag === 'U') Object.assign(findFollowUp(data, TrackTemplateID), { TrackTemplateDesc, stages })
  else data.trackTemplates.push({ TrackTemplateID: newID(data, 'F'), TrackTemplateDesc, Type: 2, stages }) // the only kind
})
