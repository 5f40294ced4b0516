import type { DESIGNER_ROUTES, ROUTES } from './routes'

/**
 * What each page is opened with, by its path. A page declares its own beside its component; one that
 * declares nothing takes nothing.
 */
export interface PageParams {}

/** What a page hands back to whoever opened it with `askPage`, declared likewise. */
export interface PageResults {}

type Routes = (typeof ROUTES)[number] | (typeof DESIGNER_ROUTES)[number]
type NamedRoutes = Extract<Routes, { name: string }>

/** Developers' pages take whatever they are given. */
export type TrialPath = `/pages/dev/${string}` | `/dev/${string}`
export type PagePath = Routes['path'] | TrialPath
export type PageName = NamedRoutes['name']
export type AnyPage = PageName | PagePath

type PathOf<Page> = Page extends PageName ? Extract<NamedRoutes, { name: Page }>['path'] : Page

/** Parameters and results on their way, when nobody looks at what they say. */
export type RawParams = Record<string, unknown>

type Nothing = Record<never, never>

export type ParamsOf<Page extends AnyPage> =
  PathOf<Page> extends keyof PageParams
    ? PageParams[PathOf<Page>]
    : PathOf<Page> extends TrialPath
      ? RawParams
      : Record<string, never>

export type ResultOf<Page extends AnyPage> =
  PathOf<Page> extends keyof PageResults ? PageResults[PathOf<Page>] : RawParams

/** The parameters can be left out where the page can do without. */
export type OpeningParams<Page extends AnyPage, More extends unknown[] = []> =
  Nothing extends ParamsOf<Page> ? [params?: ParamsOf<Page>, ...More] : [params: ParamsOf<Page>, ...More]
