import Styling 1.0

// For what a view is there to do.
TextButton { faceColor: Color.facePrimary }
