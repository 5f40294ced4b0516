import { type RouteRecord, routeOf } from '@/framework/navigation'
import { pageStack } from '@/phone/pages/pageStack'

export class Helper {
  getCurrentRoute(): RouteRecord {
    return routeOf(pageStack.top)
  }
}
