/** All of them come in one file, which the offline copy leaves out. */
const files = import.meta.glob<{ default: object }>('./**/[a-z]*.vue', { eager: true })

export const loadOlder = (page: string) => Object.entries(files).find(([path]) => path.endsWith(`/${page}.vue`))![1]
