/** Why a material that once was there can't be shown. The gateway answers an empty record for it. */
export const GONE = { errorMessage: '样册不存在或已删除' }
