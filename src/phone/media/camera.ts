import { showLayer } from '../layers/layers'

export interface Camera {
  takes: 'image' | 'video'
  /** Looks at the person who holds the phone. */
  isFront?: boolean
}

/** Resolves with the picture or video, without a value when the person leaves the camera. */
export function openCamera(camera: Camera): Promise<File | undefined> {
  return showLayer<File>(() => import('./Camera.vue'), camera)
}
