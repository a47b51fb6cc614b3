import { choosePictures, type Pick } from './gallery'

/** Lets the user take a picture. Gives nothing when they changed their mind. */
export async function takePicture(): Promise<Pick | undefined> {
  return (await choosePictures({ capture: 'environment' }))[0]
}
