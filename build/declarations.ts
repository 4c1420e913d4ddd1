import { existsSync, readFileSync, renameSync, writeFileSync } from 'node:fs'

/** Writes a generated file only if it has changed, and in one step, since a type check may be reading it. */
export function writeDeclarations(file: string, text: string) {
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return
  const draft = `${file}.${process.pid}.local`
  writeFileSync(draft, text)
  renameSync(draft, file)
}
