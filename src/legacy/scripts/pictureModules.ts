/**
 * What scripts do with pictures. `createNew` takes the parameters of one job; its start calls `pre_fn` first and `cb`
 * with the result. A picture is known by its path among the client's files.
 */
import { cachePath, fetchOnce, fetchPicture } from '@/pictures/cache'
import { publishPasses, SMALL } from '@/pictures/compress'
import { preparePictures } from '@/pictures/pickPictures'
import { savePictures } from '@/pictures/savePictures'
import { isIOS } from '@/platform/device'
import { files } from '@/platform/files'
import { fetchFile } from '@/platform/transfer'
import { SLOTS } from '@/server/records'

interface Job<Result> {
  pre_fn: (nothing: object) => void
  cb: (result: Result) => void
}

interface Slot extends Job<{ this_j: number; this_pluginGetStringArrayArgu_arr: string[] }> {
  imgSrc: string
  /** The slot's number, from 0 to 8. */
  j: number
  imgObj: HTMLImageElement
  /** What holds the image, and is shown with it. */
  liObj: Element
}

/** Fetches one of nine pictures and shows it in its slot. `cb` gets its path in its place, "" for one that can't be had. */
export const Module_Download_SingleOriginalPic___ifErrorShow___then_downloadJPG_YaSuoPic = {
  createNew: ({ imgSrc, j, imgObj, liObj, pre_fn, cb }: Slot) => ({
    async startDownload() {
      pre_fn({})
      const paths = SLOTS.map(() => '')
      const file = await fetchPicture(imgSrc).catch(() => undefined)
      if (file) {
        imgObj.dataset.compare = paths[j] = `_downloads/image/${file.name}`
        imgObj.src = URL.createObjectURL(file)
        liObj.classList.remove('li_pic_hide')
        liObj.classList.add('li_pic_show')
      }
      cb({ this_j: j + 1, this_pluginGetStringArrayArgu_arr: paths })
    },
  }),
}

interface Picked {
  path_files: string[]
  /** Which of them it is about. */
  kki: number
  /** Nine paths, "" for a free place. */
  uploadImgPathArr: string[]
  picfrom: string
}

interface Prepared {
  this_uploadImgPathArr: string[]
  this_pathOriginal: string
  this_path: string
  this_path_files: string[]
  this_picfrom: string
  this_kki: number
}

/** Makes a picked picture small enough to be uploaded, and puts its path into the first free place. */
export const Module_ZhunBeiPic = {
  createNew: ({ path_files, kki, uploadImgPathArr, picfrom, pre_fn, cb }: Picked & Job<Prepared>) => ({
    async startMo() {
      pre_fn({})
      const picked = path_files[kki]
      const file = picked && (await pickedFile(picked))
      if (!file) return
      for await (const prepared of preparePictures([file], { passes: publishPasses })) {
        const free = uploadImgPathArr.indexOf('')
        if (free < 0) return
        const path: string = file.size <= SMALL ? picked : cachePath(picked, isIOS() ? '.jpg' : '.jpg_s.jpg')
        if (path !== picked) await files.write(path, prepared)
        uploadImgPathArr[free] = path
        cb({
          this_uploadImgPathArr: uploadImgPathArr,
          this_pathOriginal: picked,
          this_path: path,
          this_path_files: path_files,
          this_picfrom: picfrom,
          this_kki: kki,
        })
      }
    },
    finishMo() {},
  }),
}

/** What the phone's gallery has handed over bears an address that the browser made. */
async function pickedFile(path: string): Promise<File | undefined> {
  const kept = await files.read(path)
  if (kept || !path.startsWith('blob:')) return kept
  const content = await fetchFile(path).catch(() => undefined)
  return content && new File([content], 'photo', { type: content.type })
}

/** Saves pictures to the phone's gallery, one after another, without a word. */
export const Module_DownloadPic = {
  createNew: ({ downloadPicsArr, pre_fn, cb }: { downloadPicsArr: string[] } & Job<object>) => ({
    async startDownload() {
      pre_fn({})
      await savePictures(downloadPicsArr, { fetch: (address) => fetchOnce(address) })
      cb({})
    },
  }),
}
