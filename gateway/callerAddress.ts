import type { FastifyRequest } from 'fastify'

/**
 * Where a request comes from, to tell callers apart: what a header says counts only when a proxy of the settings has
 * written it. Of IPv6 a household or server has a whole network, known by the first half of the address.
 */
export function callerAddress({ ip }: Pick<FastifyRequest, 'ip'>): string {
  const mapped = /^::ffff:(\d+\.\d+\.\d+\.\d+)$/i.exec(ip)
  if (mapped) return mapped[1]
  if (!ip.includes(':')) return ip
  const [start, end] = ip.split('::').map((part) => part.split(':').filter(Boolean))
  const left = end ? Array(8 - start.length - end.length).fill('0') : []
  return [...start, ...left, ...(end ?? [])].slice(0, 4).join(':')
}
