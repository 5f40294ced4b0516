/** What a scroll list knows of its pages. */
export interface Paging {
  page: number
  /** Nothing follows it. */
  lastPage: number
  /** Counts the loads, so that an answer to an older one is told apart. */
  load: number
  isLoading: boolean
  /** So many pages may still come by themselves while the area isn't full. */
  ahead: number
  /** How far the list is pulled down, in pixels. */
  pull: number
}

/** Pulled this far, a list loads afresh when it is let go. */
export const PULL_TRIGGER = 100
