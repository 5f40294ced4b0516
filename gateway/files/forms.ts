import type { FastifyRequest } from 'fastify'
import { callerAddress } from '../callerAddress'
import { Failure } from '../failure'
import type { FileStore, ReceivedFile } from './FileStore'
import { UnderWay } from './UnderWay'

export interface Form {
  fields: Record<string, string>
  /** By the name of their field. */
  files: Record<string, ReceivedFile & { name: string }>
}

/** Fields wait in the memory, files don't. */
const limits = { files: 1, fileSize: Infinity, fields: 50, fieldSize: 16 * 1024 }
const forms = new UnderWay(50)

/**
 * Reads a multipart form with its files. Its sender counts by his uid, as a whole office may share one address; whoever
 * has proved none counts by his address. What `check` throws, called with the fields before each file, ends it;
 * what it answers limits the file's size. The caller ends with `dropFiles`, however it went.
 */
export async function readForm(
  request: FastifyRequest,
  store: FileStore,
  uid: number | undefined,
  check: (fields: Form['fields']) => number = () => store.uploadLimit,
): Promise<Form> {
  const form: Form = { fields: {}, files: {} }
  const leave = forms.enter(uid === undefined ? callerAddress(request) : String(uid))
  try {
    checkLength(request, store.uploadLimit + 1024 * 1024)
    for await (const part of request.parts({ limits })) {
      if (part.type === 'field') {
        if (part.valueTruncated) throw new Failure('提交的内容过大', '413')
        form.fields[part.fieldname] = String(part.value)
        continue
      }
      const file = await store.receive(part.file, check(form.fields))
      form.files[part.fieldname] = { ...file, name: part.filename ?? '' }
    }
    return form
  } catch (error) {
    await dropFiles(form, store)
    const isOurs = error instanceof Failure || (error as NodeJS.ErrnoException).syscall
    throw isOurs ? error : new Failure('提交的内容有误')
  } finally {
    leave()
  }
}

/** What the store has kept meanwhile stays there. */
export async function dropFiles(form: Form, store: FileStore) {
  for (const { path } of Object.values(form.files)) await store.drop(path)
}

function checkLength(request: FastifyRequest, limit: number) {
  const length = request.headers['content-length']
  if (length === undefined) throw new Failure('缺少内容长度', '411')
  if (Number(length) > limit) throw new Failure('文件过大', '413')
}
