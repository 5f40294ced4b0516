import type { PageRow } from '@/phone/pages/pageStack'

/** Pages on which developers try the app's parts. A build holds them only when it is asked for. */
export const trialPages: PageRow[] = []
