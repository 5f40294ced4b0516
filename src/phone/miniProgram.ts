import type { Component } from 'vue'
import { showScreen } from './layers/layers'

type LoadProgram = () => Promise<{ default: Component }>

let load: LoadProgram | undefined

/** The chat app's small programs don't belong to the phone: start-up hands it the one that the app opens. */
export function connectMiniProgram(program: LoadProgram): void {
  load = program
}

/** Lies over the whole screen until the person leaves it. */
export const openMiniProgram = (userName: string, path: string) => showScreen(load!, { userName, path })
