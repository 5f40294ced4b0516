import { BaseDao } from './BaseDao'

export class MaterialDao extends BaseDao {
  constructor() {
    super()
    this.init('material')
  }
}
