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

const MAIN_STAGE = 1
const TRAILER = 2

export const isTrailer = ({ stageType, resType }: StageResource) =>
  Number(stageType) === MAIN_STAGE && Number(resType) === TRAILER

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

    for (const { id } of former) await this.deleteRes(id)
    const place = (stage: Id, id: Id, record: object) =>
      this.saveRes(program.id, stage, MAIN_STAGE, TRAILER, id, record)
    try {
      return await place(stageId, video.id, video)
    } catch (failure) {
      for (const { stageId: stage, resId, resInfo } of former) {
        await place(stage, resId, readRecord(resInfo)).catch(() => {})
      }
      throw failure
    }
  }

  private async findMainStage(programId: Id): Promise<number | undefined> {
    const stages = (await this.getStageList(programId)) ?? []
    return stages.find(({ stageType }) => Number(stageType) === MAIN_STAGE)?.stageId
  }
}
