/** Chance that falls alike for the same seed text, so that demo data never changes between two starts. */
export class Random {
  private state: number

  constructor(seed: string) {
    this.state = 0x811c9dc5
    for (const letter of seed) this.state = Math.imul(this.state ^ letter.codePointAt(0)!, 0x01000193)
  }

  /** From 0 up to, but not including, 1. */
  next() {
    this.state = (this.state + 0x6d2b79f5) | 0
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }

  /** A whole number; both ends are possible. */
  int(lowest: number, highest: number) {
    return lowest + Math.floor(this.next() * (highest - lowest + 1))
  }

  chance(probability: number) {
    return this.next() < probability
  }

  pick<Item>(items: readonly Item[]): Item {
    return items[this.int(0, items.length - 1)]!
  }

  /** So many different ones of the items, in chance order. */
  some<Item>(items: readonly Item[], count: number): Item[] {
    const left = [...items]
    return Array.from({ length: Math.min(count, left.length) }, () => left.splice(this.int(0, left.length - 1), 1)[0]!)
  }
}
