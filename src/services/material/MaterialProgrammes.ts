import type { Material } from '@/framework/records'
import { readRecord } from '../contactRecords'
import { MaterialRecords } from './MaterialRecords'

type Id = number | string

/** What belongs to a live material besides its own pictures and films. Whatever else it holds is kept. */
export interface Programme extends Record<string, unknown> {
  id: number
  banner?: string
}

export interface Stage {
  stageId: number
  stageType: number | string
}

/** A further material that is played on a stage. */
export interface StageResource extends Stage {
  id: number
  resType: number | string
  resId: number
  /** The material's record as JSON text. */
  resInfo?: string
}

/** A resource with its material as pages know it. */
export interface PlayedMaterial extends StageResource {
  material: Partial<Material>
  isTrailer: boolean
}

const MAIN_STAGE = 1
const ADDITION = 1
const TRAILER = 2

const isPlayedAs =
  (type: number) =>
  ({ stageType, resType }: StageResource) =>
    Number(stageType) === MAIN_STAGE && Number(resType) === type

const isTrailer = isPlayedAs(TRAILER)
const isAddition = isPlayedAs(ADDITION)

/** The programmes of live materials. The gateway makes them. */
export class MaterialProgrammes extends MaterialRecords {
  /** Nothing when the material has none. */
  getProgram(forecastId: Id): Promise<Programme | undefined> {
    return this.output(
      this.request.materialMainApi('program.get', { type: 'forecast_id', value: forecastId }),
    )
  }

  saveProgram(program: Programme): Promise<unknown> {
    const request = JSON.stringify(program)
    return this.output(this.request.materialMainApi('program.edit', { id: program.id, request }))
  }

  getStageList(program_id: Id): Promise<Stage[]> {
    return this.output(this.request.materialMainApi('program_x_stage.get_list_by_program', { program_id }))
  }

  getResList(program_id: Id): Promise<StageResource[]> {
    return this.output(this.request.materialMainApi('stage_x_res.get_list_by_program', { program_id }))
  }

  saveRes(
    programId: Id,
    stageId: Id,
    stageType: number,
    resType: number,
    resId: Id,
    res: object,
  ): Promise<StageResource> {
    const request = JSON.stringify({ programId, stageId, stageType, resType, resId, res })
    return this.output(this.request.materialMainApi('stage_x_res.create', { request }))
  }

  deleteRes(id: Id): Promise<unknown> {
    return this.output(this.request.materialMainApi('stage_x_res.delete', { ids: JSON.stringify([id]) }))
  }

  /** Nothing when the material has no programme. */
  async saveBanner({ id }: Pick<Material, 'id'>, banner: string): Promise<unknown> {
    const program = await this.getProgram(id)
    return program?.id ? this.saveProgram({ ...program, banner }) : undefined
  }

  /** What a live material plays besides its own pages: the trailer, then the materials that were added to it. */
  async getPlayedMaterials(forecastId: Id): Promise<PlayedMaterial[]> {
    const program = await this.getProgram(forecastId)
    if (!program?.id) return []
    const resources = (await this.getResList(program.id)) ?? []
    const decorate = this.decorator()
    return [...resources.filter(isTrailer), ...resources.filter(isAddition)].map((resource) => {
      const material = readRecord<Material>(resource.resInfo)
      decorate(material)
      return { ...resource, material, isTrailer: isTrailer(resource) }
    })
  }

  /** Adds a material, once. Nothing when the programme has no place for it. */
  async addToLive(
    forecastId: Id,
    material: Partial<Material> & Pick<Material, 'id'>,
  ): Promise<StageResource | undefined> {
    const program = await this.getProgram(forecastId)
    if (!program?.id) return undefined
    const added = ((await this.getResList(program.id)) ?? []).filter(isAddition)
    const former = added.find(({ resId }) => Number(resId) === Number(material.id))
    if (former) return former
    const stageId = await this.findMainStage(program.id)
    return stageId
      ? this.saveRes(program.id, stageId, MAIN_STAGE, ADDITION, material.id, material)
      : undefined
  }

  /** Puts a video in the place of the trailer. Nothing when the programme has no place for one. */
  async createDefaultVideoForLive(
    forecastId: Id,
    video: Pick<Material, 'id'>,
  ): Promise<StageResource | undefined> {
    const program = await this.getProgram(forecastId)
    if (!program?.id) return undefined
    const former = ((await this.getResList(program.id)) ?? []).filter(isTrailer)
    const stageId = former[0]?.stageId ?? (await this.findMainStage(program.id))
    if (!stageId) return undefined

    const placed = await this.saveRes(program.id, stageId, MAIN_STAGE, TRAILER, video.id, video)
    // Only now, so that a failure leaves the display with one. The video may have been there before.
    for (const { id } of former) if (id !== placed?.id) await this.deleteRes(id)
    return placed
  }

  private async findMainStage(programId: Id): Promise<number | undefined> {
    const stages = (await this.getStageList(programId)) ?? []
    return stages.find(({ stageType }) => Number(stageType) === MAIN_STAGE)?.stageId
  }
}
