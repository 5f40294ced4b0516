import { createRequire } from 'node:module'
import { dirname } from 'node:path'

const description = createRequire(import.meta.url).resolve('pdfjs-dist/package.json')

/** Of the library that reads PDFs, with the fonts and tables that it needs. */
export const pdfFolder = dirname(description)

/** The library that it draws with, and brings along. */
export const canvas = createRequire(description)('@napi-rs/canvas')
