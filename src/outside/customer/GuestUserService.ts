import { Avatars } from '@/services/Avatars'

/** As much of the user service as a reader needs: a guest has no account that could name his contact data. */
export class GuestUserService extends Avatars {
  getUserMobile(): string {
    return ''
  }

  getUserEmail(): string {
    return ''
  }
}
