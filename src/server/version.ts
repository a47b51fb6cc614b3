/** The client's version, as servers compare it. */
export const VERSION_CODE = 188
