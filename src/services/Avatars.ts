import { BaseService } from '@/framework/BaseService'
import type { User } from '@/framework/records'

/** Nobody may be signed in, then the stored user is empty. */
type Person = Pick<User, 'avatar' | 'avatar_url' | 'avatarUrl'> | '' | null

/** People's pictures, whose address stands in their records under one of three names. */
export class Avatars extends BaseService {
  /** A picture to show, the default one for somebody without his own. */
  avatarOf(person?: Person): string {
    return this.util.image.getAvatar(this.storedAvatarOf(person))
  }

  /** The address as it is stored, for what is stored or sent in turn. Empty for somebody without a picture. */
  storedAvatarOf(person?: Person): string {
    return (person && (person.avatar || person.avatar_url || person.avatarUrl)) || ''
  }
}
