import type { ComponentPublicInstance } from 'vue'

/** Opens the figures on all materials of the user and his group. A preview shows what there would be to see. */
export function openStatistics(page: ComponentPublicInstance, isPreview?: boolean): void {
  const { config, context } = page
  const params = {
    app: 'ol',
    industry: 'HV_MANAGER',
    isPreview,
    uid: context.userId(),
    gid: context.getCurrentGroupId(),
  }
  void page.open('statWebview', { url: config.url.statistics, params })
}
