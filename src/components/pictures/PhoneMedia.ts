/** For pages, too, which import nothing from the phone. */
export { default } from '@/phone/media/PhoneMedia.vue'
