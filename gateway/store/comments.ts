import type { Database } from 'better-sqlite3'

export interface Comment {
  id: number
  materialId: number
  customerUid: number
  /** The comment that began the dialog; null for that one itself. */
  dialogId: number | null
  author: number
  content: string
  isRead: number
  cdate: number
}

export function addComment(db: Database, comment: Omit<Comment, 'id' | 'isRead' | 'cdate'>) {
  db.prepare(
    `INSERT INTO comments (materialId, customerUid, dialogId, author, content, cdate)
     VALUES (@materialId, @customerUid, @dialogId, @author, @content, @cdate)`,
  ).run({ ...comment, cdate: Date.now() })
}

export function findComment(db: Database, id: number): Comment | undefined {
  return db.prepare('SELECT * FROM comments WHERE id = ?').get(id) as Comment | undefined
}

/** In the dialogs of one customer, the newest first. */
export function commentsOf(db: Database, customerUid: number): Comment[] {
  return db
    .prepare('SELECT * FROM comments WHERE customerUid = ? ORDER BY id DESC')
    .all(customerUid) as Comment[]
}

export function markCommentsRead(db: Database, comments: Comment[]) {
  const mark = db.prepare('UPDATE comments SET isRead = 1 WHERE id = ?')
  db.transaction(() => comments.forEach(({ id }) => mark.run(id)))()
}

/** With the first comment of a dialog its answers go, too. */
export function removeComments(db: Database, comments: Comment[]) {
  const remove = db.prepare('DELETE FROM comments WHERE id = ?')
  db.transaction(() => comments.forEach(({ id }) => remove.run(id)))()
}
