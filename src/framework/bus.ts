import mitt from 'mitt'
import type { AppEvents } from './events'

/** The global event bus: every living page and component may listen, whoever raises an event. */
export const bus = mitt<{ [Name in keyof AppEvents]: AppEvents[Name] }>()
