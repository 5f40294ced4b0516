import { Base, type Fields } from './Base'

/** Makes the records of each kind. */
export abstract class Reporter extends Base {
  getInstance(): this {
    return this
  }

  /** Something happened that the business counts. The collector finds the parameters as one JSON text. */
  bizLog(event: string, bizParams: object, param: { _id?: unknown; cover?: unknown } = {}): this {
    if (!event || typeof bizParams !== 'object' || bizParams === null) {
      console.warn('[trace] invalid param e:', bizParams)
      return this
    }
    const fields: Fields = { event, bizParams: JSON.stringify(bizParams) }
    if (param._id) fields._id = param._id
    if (param.cover != null) fields.cover = param.cover
    this.log('log', fields)
    return this
  }
}
