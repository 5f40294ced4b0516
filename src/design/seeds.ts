/**
 * Holds the markup for pages made of a single picture or video, with `{{image}}` and `{{video}}`
 * where the address goes. Both sets share the picture layer and the video and differ only in the
 * element around the layer.
 */
const layer = `
              <div data-v-34e776f5="" background="" class="cover" style="width: 100%; height: 100%; background-size: cover; position: absolute; top: 0px; left: 0px;">
                <div class="component" style="height:100%;width:100%;background-image: url({{image}}); position: absolute;background-size:cover;background-position: center; left: 0px; top: 0px; z-index: auto;" type="image" editor="image" movable resizable closeable>
                </div>
              </div>
          `

/**
 * The `editor` attribute makes this a slot that `fillVideos` finds; it then sets `src` on the
 * video within.
 */
const video = `<div class="component" editor="video" active style="width: 100%; height: 100%;display: flex;align-items: center">
            <div class="video-box" style="overflow:hidden;width: 100%;height:100%">
              <video webkit-playsinline playsinline autoplay loop src="{{video}}" style="object-fit: cover;width: 100%;height:100%"></video>
            </div>
          </div>`

/** The markup of a page that shows one picture or one video, with the place for its address. */
export interface Seeds {
  image: string
  video: string
}

export const templates: Seeds = { image: `<div>${layer}</div>`, video }

/**
 * Here the outer element is a component itself and fills the page; in `templates` it is a bare
 * `div`.
 */
export const designerTemplates: Seeds = {
  image: `<div class="component" style="width: 100%; height: 100%;display: flex;align-items: center">${layer}</div>`,
  video,
}
