import mitt from 'mitt'

/** The global event bus: every living page and component may listen, whoever raises an event. */
export const bus = mitt<Record<string, unknown>>()
