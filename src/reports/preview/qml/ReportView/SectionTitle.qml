import CustomUiComponent 1.0
import Styling 1.0

// Over a group of options.
PlainLabel { color: Color.caption }
