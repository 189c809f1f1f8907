namespace Vantor;

/// <summary>A piece of a vehicle that covers a part, such as the bonnet over an engine. It opens like a lid.</summary>
/// <param name="bounds">The bounds of the piece's mesh.</param>
public sealed class PartCover(SceneObject piece, Box3 bounds)
{
    const float OpenDegrees = 58;

    readonly Vector3 closedPosition = piece.LocalPosition;
    readonly Quaternion closedRotation = piece.LocalRotation;

    /// <summary>True for a piece in the front half of the vehicle. Its hinge is at its back edge, and that of the others at their front edge.</summary>
    readonly bool isInFront = piece.LocalPosition.X > 0;

    public SceneObject Piece => piece;

    /// <param name="openness">0 for a closed cover, and 1 for an open one.</param>
    public void SetOpenness(float openness)
    {
        var hinge = new Vector3(isInFront ? bounds.Min.X : bounds.Max.X, bounds.Min.Y, 0);
        var degrees = isInFront ? OpenDegrees : -OpenDegrees;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(degrees * openness));

        // the hinge stays in its place while the piece turns around it
        var movement = hinge - Vector3.Transform(hinge, turn);
        piece.LocalRotation = closedRotation * turn;
        piece.LocalPosition = closedPosition + Vector3.Transform(movement, closedRotation);
    }
}
