import { localDay } from '@/core/values/dateRanges'
import type { Amount } from '@/core/values/money'
import { ShownFailure } from '@/core/ui/failures'

// Stands in for a subject's backend calls in the example pages. All pages of a browser tab share the session storage.

export interface Dish {
  DishID?: number
  DishDesc: string
  CateNO?: number
  Price: Amount
  BegDate: string
  IsSpicy: number
}

export const newDish = (): Dish => ({ DishDesc: '', Price: 0, BegDate: localDay(new Date()), IsSpicy: 0 })

const seed = (): Dish[] =>
  Array.from({ length: 2000 }, (_, index) => ({
    ...newDish(),
    DishID: index + 1,
    DishDesc: `Dish ${index + 1}`,
    CateNO: 1,
    Price: 8 + (index % 20),
    IsSpicy: Number(index % 100 === 0),
  }))

/** Setting `exampleOffline` in the session storage makes every call fail. */
async function read() {
  await new Promise((resolve) => setTimeout(resolve, 50))
  if (sessionStorage.getItem('exampleOffline')) throw new ShownFailure('The example is offline.')
  return (JSON.parse(sessionStorage.getItem('exampleDishes') ?? 'null') as Dish[] | null) ?? seed()
}

const write = (dishes: Dish[]) => sessionStorage.setItem('exampleDishes', JSON.stringify(dishes))

export const listDishes = async ({ spicyOnly }: { spicyOnly: number }) =>
  (await read()).filter(({ IsSpicy }) => IsSpicy >= spicyOnly)

export const loadDish = async (id?: number) => (await read()).find(({ DishID }) => DishID === id) ?? newDish()

export async function saveDish(dish: Dish) {
  const dishes = await read()
  if (dish.DishID) write(dishes.map((other) => (other.DishID === dish.DishID ? dish : other)))
  else write([{ ...dish, DishID: Date.now() }, ...dishes])
}

export async function deleteDishes(gone: Dish[]) {
  const ids = new Set(gone.map(({ DishID }) => DishID))
  write((await read()).filter(({ DishID }) => !ids.has(DishID)))
}
