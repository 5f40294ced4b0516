/*
 * Checks with a clock moved by hand how a visit and its page stays add up across pauses, page
 * turns and repeated reports.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import type { Stay } from '@/services/material/MaterialStatistics'
import { ReadingTime } from './ReadingTime'

let reported: Map<string, Stay>
let reading: ReadingTime
beforeEach(() => {
  vi.useFakeTimers()
  reported = new Map()
  // Keyed by id, so a later report of the same stay replaces the earlier one but keeps its place.
  reading = new ReadingTime((stay) => reported.set(stay.id, stay))
})

const pass = (seconds: number) => vi.advanceTimersByTime(seconds * 1000)
/** Pages with their seconds; the whole visit stands last. */
const stays = () => [...reported.values()].map(({ page, duration }) => [page, duration / 1000])

it('counts one visit with the time in which the material could be seen', () => {
  reading.begin()
  reading.turnTo(0)
  pass(10)
  reading.rest()
  reading.report()
  expect(stays()).toEqual([
    [0, 10],
    [undefined, 10],
  ])
  pass(20)
  reading.goOn()
  pass(15)
  reading.report()
  expect(stays()).toEqual([
    [0, 25],
    [undefined, 25],
  ])
})

it('counts a page each time that the reader turns to it, and none behind the last', () => {
  reading.turnTo(0)
  // Without a visit the clock does not start, so the next 5 seconds count for nothing.
  reading.goOn()
  pass(5)
  reading.begin()
  for (const page of [0, 1, 0, undefined]) {
    reading.turnTo(page)
    pass(2)
  }
  reading.report()
  expect(stays()).toEqual([
    [0, 2],
    [1, 2],
    [0, 2],
    [undefined, 8],
  ])
})
