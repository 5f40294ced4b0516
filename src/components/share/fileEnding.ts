export { withoutFileEnding } from '@/phone/share'
