import type { SimilarFace } from '@/services/resourceRecords'

interface Size {
  width: number
  height: number
}

export interface FaceFrame {
  bound: Size & { left: number; top: number }
  name?: string
}

/** Where the faces of a picture lie, once it has been fitted into an area and stands in its middle. */
export function frameFaces(faces: SimilarFace[], picture: Size, area: Size): FaceFrame[] {
  const scale = Math.min(1, area.width / picture.width, area.height / picture.height)
  const left = (area.width - picture.width * scale) / 2
  const top = (area.height - picture.height * scale) / 2
  return faces.flatMap(({ face_attributes, similar_list }) => {
    const boundary = face_attributes?.face_boundary
    if (!boundary) return []
    const bound = {
      left: boundary.left * scale + left,
      top: boundary.top * scale + top,
      width: boundary.width * scale,
      height: boundary.height * scale,
    }
    return { bound, name: similar_list?.[0]?.face_name }
  })
}
