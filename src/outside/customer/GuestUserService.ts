/** As much of the user service as a reader needs: a guest has no account that could name his contact data. */
export class GuestUserService {
  getUserMobile(): string {
    return ''
  }

  getUserEmail(): string {
    return ''
  }
}
