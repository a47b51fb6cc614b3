export * from './floating'
