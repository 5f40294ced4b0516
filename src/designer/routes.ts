import type { Component } from 'vue'

type Loader = () => Promise<{ default: Component }>

const trialRoutes: Record<string, Loader> = {}

/** The designer's pages by the path behind the "#" of its address. */
export const routes: Record<string, Loader> = __TRIAL_PAGES__ ? trialRoutes : {}
