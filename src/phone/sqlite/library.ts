/*
 * Starts loading SQLite's WebAssembly on import; importers share the one promise.
 */
import initSqlJs from 'sql.js'
import wasm from 'sql.js/dist/sql-wasm-browser.wasm?url'

export const library = initSqlJs({ locateFile: () => wasm })
