import CustomUiComponent 1.0
import Styling 1.0

// Stands where a filter found nobody. `column` is the title of the one that was searched.
EmptyNote {
    property string column

    glyph: Icons.patients
    text: column + " was searched. Click another title to search there."
    title: "No patient matches the filter"
}
