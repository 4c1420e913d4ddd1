/*
 * Answers barcode and ISBN lookups with made-up products, picked from a fixed list by the digits
 * of the code. The two paths share one handler and differ only in their list.
 */
import { pictureUrl, type Drawing } from '../pictures/drawings'
import { answerPath, type PathRequest } from '../server'
import { wordsOf } from '../words'

type Product = [chinese: string, english: string, drawing: Drawing, Spec?: string, SpecDesc?: string]

const GOODS: Product[] = [
  ['茉莉花茶', 'Jasmine tea', 'can', '100', 'g'],
  ['护手霜', 'Hand cream', 'tube', '75', 'ml'],
  ['鲜橙汁', 'Orange juice', 'bottle', '500', 'ml'],
  ['香薰蜡烛', 'Scented candle', 'candle', '200', 'g'],
]
const BOOKS: Product[] = [
  ['开店手记', 'Notes of a Shopkeeper', 'book'],
  ['四季插花', 'Flowers for Every Season', 'book'],
]

/** No outside database is asked: every code belongs to one of these products, and always to the same. */
const lookUpIn =
  (products: Product[]) =>
  ({ data, parameters: { code = '' } }: PathRequest) => {
    // An empty code, or one with anything but digits, gets no product.
    if (!/^\d+$/.test(code)) return
    // For a code ending in 0123 the number is 123: among four goods, 123 % 4 = 3 picks the last
    // one, and among two books, 123 % 2 = 1 picks the second.
    const number = Number(code.slice(-4))
    const [chinese, english, drawing, Spec, SpecDesc] = products[number % products.length]!
    const GoodsDesc = wordsOf(data)(chinese, english)
    return { Barcode: code, GoodsDesc, Spec, SpecDesc, Url: pictureUrl(drawing, number % 360) }
  }

answerPath('GET', '/aliyun/barcode', 'staff', lookUpIn(GOODS))
answerPath('GET', '/aliyun/isbn', 'staff', lookUpIn(BOOKS))
