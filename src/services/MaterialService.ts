/*
 * Joins nine classes, each with the methods for one subject, into a single class, so that callers
 * reach them all on one object. The static helpers are handed on by name below, for use without an
 * instance.
 */
import { joinClasses } from '@/framework/joinClasses'
import { MaterialDevices } from './material/MaterialDevices'
import { MaterialEdits } from './material/MaterialEdits'
import { MaterialFolders } from './material/MaterialFolders'
import { MaterialLists } from './material/MaterialLists'
import { MaterialMarketing } from './material/MaterialMarketing'
import { MaterialPlaying } from './material/MaterialPlaying'
import { MaterialProgrammes } from './material/MaterialProgrammes'
import { MaterialRecords } from './material/MaterialRecords'
import { MaterialRelations } from './material/MaterialRelations'
import { MaterialStatistics } from './material/MaterialStatistics'

/** Everything about materials. Each subject has a class of its own, which builds on `MaterialRecords` alone. */
export class MaterialService extends joinClasses(
  MaterialLists,
  MaterialEdits,
  MaterialRelations,
  MaterialStatistics,
  MaterialPlaying,
  MaterialFolders,
  MaterialDevices,
  MaterialMarketing,
  MaterialProgrammes,
) {
  /**
   * Called through this class, a static method has `MaterialService` as its `this`, so it must not
   * count on the class it was written in.
   */
  static readonly filterData = MaterialRecords.filterData
  static readonly convertFeedsReplys = MaterialRelations.convertFeedsReplys
  static readonly convertDialog = MaterialRelations.convertDialog
}
