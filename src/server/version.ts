/** The client's version, as people read it and as servers compare it. */
export const VERSION_NAME = '1.8.8'
export const VERSION_CODE = 188
/** What the server calls this client. */
export const APP_NAME = 'jxrd'
