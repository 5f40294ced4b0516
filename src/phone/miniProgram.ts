import type { Component } from 'vue'
import { showToast } from './feedback'
import { showLayer } from './layers/layers'

type LoadProgram = () => Promise<{ default: Component }>

let load: LoadProgram | undefined

/** The chat app's small programs don't belong to the phone: start-up hands it the one that the app opens. */
export function connectMiniProgram(program: LoadProgram): void {
  load = program
}

/** Lies over the whole screen until the person leaves it. */
export async function openMiniProgram(userName: string, path: string): Promise<void> {
  try {
    await showLayer(load!, { userName, path })
  } catch (error) {
    console.warn('openMiniProgram', (error as Error).message)
    showToast('加载失败，请检查网络是否连接')
  }
}
