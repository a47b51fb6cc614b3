type Answer<Result> = { result: Result } | { failure: string }

/** Asks a worker something, one question at a time. */
export const ask = <Result>(worker: Worker, question: unknown): Promise<Result> =>
  new Promise((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Answer<Result>>) =>
      'failure' in data ? reject(new Error(data.failure)) : resolve(data.result)
    worker.onerror = () => reject(new Error('the worker has failed'))
    worker.postMessage(question)
  })

/** Inside a worker: says how it answers. */
export function answer<Question>(find: (question: Question) => unknown) {
  onmessage = async ({ data }: MessageEvent<Question>) => {
    try {
      postMessage({ result: await find(data) })
    } catch (error) {
      postMessage({ failure: String(error) })
    }
  }
}
