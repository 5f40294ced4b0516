import SparkMD5 from 'spark-md5'
import { BaseService } from '@/framework/BaseService'
import type { User } from '@/framework/records'

const PUSH_CLIENT_BINDING = 121

export class UserService extends BaseService {
  /** The record of the session's user. */
  get(): Promise<User> {
    return this.output(this.request.managerApi('manager.get_by_uid'))
  }

  /** Keeps the session before anybody who waits for the answer goes on. */
  async login(mobile: string, password: string): Promise<{ token?: string }> {
    const login = await this.output<{ token?: string }>(
      this.request.managerApi('passport.login', {
        style: 'underline',
        mobile,
        password: SparkMD5.hash(password),
      }),
    )
    this.context.session(login.token)
    return login
  }

  logout(): void {
    this.context.remove('session')
  }

  checkLogin(): boolean {
    return this.context.checkLogin()
  }

  /** Lets push messages for the signed-in user reach this phone. */
  async bindMcode(): Promise<unknown> {
    const binda = await this.util.native.getClientId()
    return this.output(
      this.request.basicApi('user.bind.bind', {
        type: PUSH_CLIENT_BINDING,
        binds: 'halvek',
        uid: this.context.userId(),
        binda,
      }),
    )
  }
}
