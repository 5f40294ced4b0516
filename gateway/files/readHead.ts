import { open } from 'node:fs/promises'

/** How a file begins, byte by byte as characters. */
export async function readHead(path: string, length = 64): Promise<string> {
  const file = await open(path)
  try {
    const { buffer, bytesRead } = await file.read(Buffer.alloc(length), 0, length, 0)
    return buffer.toString('latin1', 0, bytesRead)
  } finally {
    await file.close()
  }
}
