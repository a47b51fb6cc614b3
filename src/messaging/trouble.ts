/** What the lists of messages say when they can't be had. */
export const TROUBLE = { refused: '网络不畅，再试一下？', failed: '网络连接故障, 重新试一下..' }
