/**
 * Answers the tasks that the gateway sends, one after the other.
 * @param {(task: any) => unknown} work
 */
export function answerTasks(work) {
  process.on('message', async (task) => {
    try {
      process.send?.({ result: await work(task) })
    } catch (error) {
      process.send?.({ failure: String(error) })
    }
  })
  // Whatever it is busy with, nobody is left to read the answer.
  process.on('disconnect', () => process.exit())
}
