import 'virtual:icons.css'
import './icons/icons.css'
import './theme.css'
import './base.css'
