// Runs in the browser, on the page of a conversation.

/** Loads all older pages and measures each from the gateway's answer until it is laid out. */
export async function timesOfPages(name: string): Promise<number[]> {
  // The parts of Vue's virtual nodes that the search needs: what a component rendered hangs under
  // `subTree`, nested nodes under `children`.
  interface Node {
    type?: { name?: string }
    component?: { subTree: Node; proxy: { load(): Promise<void> } }
    children?: Node[] | unknown
  }
  // Searches depth first and answers the first component of that name. Children that are text or
  // slots are no array and are passed over.
  function find(node: Node | null): Node | undefined {
    if (!node || typeof node !== 'object') return undefined
    if (node.type?.name === name) return node
    const inside = [node.component?.subTree, ...(Array.isArray(node.children) ? node.children : [])]
    for (const child of inside) {
      const found = find(child as Node)
      if (found) return found
    }
    return undefined
  }
  // Vue keeps the root node on the element the app is mounted on. Through the component's proxy
  // its `load` can be called directly, without scrolling.
  const list = find((document.querySelector('#app') as unknown as { _vnode: Node })._vnode)!.component!.proxy
  const area = document.querySelector('.customer-message-item')!.closest('.vy-scroll__area')!

  let answered = 0
  const { fetch } = window
  window.fetch = async (...request) => {
    const body = await (await fetch(...request)).text()
    answered = performance.now()
    // The body can be read only once, so the caller gets a new response with the same text. Status
    // and headers don't carry over.
    return new Response(body)
  }
  const times: number[] = []
  // Goes on until a load leaves the height as it was. That last load is timed too, so the final
  // entry isn't that of a page added.
  for (let height = 0; height < area.scrollHeight;) {
    height = area.scrollHeight
    await list.load()
    // Reading the box forces the layout now, so that it falls within the time.
    area.getBoundingClientRect()
    times.push(performance.now() - answered)
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
  }
  window.fetch = fetch
  return times
}
