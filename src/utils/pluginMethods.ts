/*
 * Maps plugin and method names to functions that adapt the phone's own modules to one calling
 * form. callPlugin loads this table on demand, looks up a method and awaits it with the
 * parameters, or an empty record, and a success callback. Whatever a method throws or rejects with
 * goes to the caller's error callback, so asynchronous work has to be returned or awaited here.
 * Some methods never call success, and a promise from askPlugin can't resolve for those.
 */
import { listenToChat, sendChatMessage } from '@/phone/chat'
import { copyText } from '@/phone/clipboard'
import { digestOf, readFile } from '@/phone/files'
import {
  functionButtons,
  hideInput,
  type InputHandler,
  pickMaterial,
  showInput,
} from '@/phone/inputBar/inputBar'
import { tellPrograms } from '@/phone/layers/programs'
import { makeVideo, type MediaChoice, pickMedia } from '@/phone/media/mediaPicker'
import { locate } from '@/phone/places/location'
import { pushClientId } from '@/phone/push'
import { scanQrCode } from '@/phone/scanner/scanner'
import { share, type ShareFields } from '@/phone/share'
import * as shell from '@/phone/shell'
import { openDocument } from '@/phone/viewer/viewer'
import { type MediaRequest, type PictureRequest, uploadImages, uploadVideos } from './upload/mediaReports'

export type Answer = (value?: unknown) => void
// eslint-disable-next-line @typescript-eslint/no-explicit-any
type Method = (params: any, success: Answer) => unknown

const copy: Method = async ({ str }: { str: string }, success) => success(await copyText(str))

/** What the phone can do for those who call it by the names of its plugins. Records that they parse go out as JSON text. */
export const plugins: Record<string, Record<string, Method>> = {
  Data: {
    // JSON.stringify gives undefined for an undefined session, which becomes an empty text here.
    getSession: (_, success) => success(JSON.stringify(shell.getSession()) ?? ''),
    refreshUser: async (_, success) => success(JSON.stringify({ user: await shell.refreshUser() })),
    toLogin: () => shell.toLogin(),
    toResetPassword: async (_, success) => success(await shell.toResetPassword()),
    logout: () => shell.logout(),
    changeGroup: ({ group }: { group: { id: number } }, success) => success(shell.changeGroup(group)),
    toClipboard: copy,
    setToClipboard: copy,
    geoGet: async (_, success) => success(await locate()),
    getClientId: (_, success) => success(pushClientId()),
    // isOnline is the browser's view of the network and says nothing about the push service.
    getGtStatus: (_, success) => success({ clientId: pushClientId(), isOnline: navigator.onLine }),
    loadImListener: (_, success) => listenToChat(success),
    /** For whoever shows the material on another screen. */
    execInstrucation: ({ instrucation }: { instrucation: string }) =>
      void tellPrograms('instruction', JSON.parse(instrucation)),
    sendImMessage: ({ receiver, message, type }: Record<string, string>) =>
      sendChatMessage(receiver, message, type),
    // Malformed JSON throws before the buttons are replaced, so the former ones stay and the
    // caller gets the error.
    registerKeyboard: ({ functions }: { functions: string }) =>
      void (functionButtons.value = JSON.parse(functions)),
    showInput: (_, success) => showInput(success as InputHandler),
    hideInput: () => hideInput(),
  },
  Media: {
    async openMedia(choice: MediaChoice & { isToEdit?: boolean }, success) {
      // The cast lets the compiler accept a comparison with a type that MediaChoice doesn't list.
      // The spelling is what callers must send.
      if ((choice.type as string) === 'persention') {
        const material = await pickMaterial(true)
        return success(material ? JSON.stringify([{ materials: [material] }]) : '')
      }
      const picked = await pickMedia(choice)
      if (picked.length === 0) return success('')
      // Who says nothing about editing reads the addresses of a group.
      const isGroup = choice.isToEdit === undefined
      // Two pictures at "a" and "b" give a value of "a,b". An isToEdit of false counts as said, so
      // it yields the full records like true does.
      const group = { type: choice.type, value: picked.map(({ url }) => url).join(',') }
      success(JSON.stringify(isGroup ? group : picked))
    },
    /** Without pictures the person picks or records one. */
    async openVideoMaker({ paths }: { paths?: string[] }, success) {
      // An empty list counts as no pictures. If nothing is picked then, the answer is "[]", not
      // the empty text of openMedia.
      const videos = paths?.length ? makeVideo(paths) : pickMedia({ max: 1, type: 'video' })
      success(JSON.stringify(await videos))
    },
    async openQrcode(_, success) {
      const text = await scanQrCode()
      // A scan without text gives no answer at all.
      if (text) success(text)
    },
    openOfficeFile: async ({ file }: { file: string }, success) => success(await openDocument(file)),
  },
  RavuVodudo: {
    uploadImage: (request: PictureRequest, success) => uploadImages(request, success),
    uploadVideo: (request: MediaRequest, success) => uploadVideos(request, success),
  },
  WXShare: {
    share: async (fields: ShareFields, success) => success(await share(fields)),
  },
  NetSocket: {
    broadcast: ({ data }: { data: string }) => void tellPrograms('broadcast', JSON.parse(data)),
  },
  FileHandle: {
    // Takes the bare path, not a record with named fields like the other methods.
    md5: async (path: string, success) => success(await digestOf(await readFile(path))),
  },
}

export const missing = () => new Error('手机暂不支持此功能')
