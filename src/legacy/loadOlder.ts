const files = import.meta.glob<{ default: object }>('./**/[a-z]*.vue')

export const loadOlder = (page: string) => Object.entries(files).find(([path]) => path.endsWith(`/${page}.vue`))![1]()
