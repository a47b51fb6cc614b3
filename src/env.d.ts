/** Settings of the build: other servers, outside services and their keys. */
interface ImportMetaEnv {
  readonly [setting: `VITE_${string}`]: string | undefined
}
