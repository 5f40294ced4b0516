import './vant.css'

/** Stands in for "vant" in every import (see vite.config.ts), so that its styles come with the first of its components. */
export * from 'vant/es'
