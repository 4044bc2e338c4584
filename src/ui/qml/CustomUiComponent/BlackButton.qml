import Styling 1.0

// For what a view also offers, and for Cancel.
TextButton { faceColor: Color.face }
