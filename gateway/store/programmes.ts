import type { Database } from 'better-sqlite3'

/** A further material that a live one plays. */
export interface ProgrammeMaterial {
  id: number
  /** The live material: each has one programme, which goes by the same id. */
  programmeId: number
  /** 1, or 2 for the trailer. */
  type: number
  materialId: number
}

/** Members besides the picture are the app's own. */
type Content = Record<string, unknown> & { banner?: string }

export function programmeContent(db: Database, id: number): Content {
  const content = db.prepare('SELECT content FROM programmes WHERE materialId = ?').pluck().get(id)
  return content ? JSON.parse(content as string) : {}
}

export function saveProgramme(db: Database, id: number, content: Content) {
  const save = db.prepare('INSERT OR REPLACE INTO programmes (materialId, content) VALUES (?, ?)')
  save.run(id, JSON.stringify(content))
}

export function programmeMaterials(db: Database, programmeId: number): ProgrammeMaterial[] {
  return db
    .prepare('SELECT * FROM programmeMaterials WHERE programmeId = ? ORDER BY id')
    .all(programmeId) as ProgrammeMaterial[]
}

export function findProgrammeMaterial(db: Database, id: number): ProgrammeMaterial | undefined {
  return db.prepare('SELECT * FROM programmeMaterials WHERE id = ?').get(id) as ProgrammeMaterial | undefined
}

/** Answers the former entry when the material is there already. */
export function addToProgramme(db: Database, entry: Omit<ProgrammeMaterial, 'id'>): ProgrammeMaterial {
  db.prepare(
    `INSERT OR IGNORE INTO programmeMaterials (programmeId, type, materialId)
     VALUES (@programmeId, @type, @materialId)`,
  ).run(entry)
  return db
    .prepare(
      `SELECT * FROM programmeMaterials
       WHERE programmeId = @programmeId AND type = @type AND materialId = @materialId`,
    )
    .get(entry) as ProgrammeMaterial
}

export function removeFromProgramme(db: Database, id: number) {
  db.prepare('DELETE FROM programmeMaterials WHERE id = ?').run(id)
}
