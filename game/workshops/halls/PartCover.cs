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
        // the hinge is at the lower edge of the piece, on the side of the vehicle's middle
        var hingeX = isInFront ? bounds.Min.X : bounds.Max.X;
        var hinge = new Vector3(hingeX, bounds.Min.Y, 0);

        var openDegrees = isInFront ? OpenDegrees : -OpenDegrees;
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(openDegrees * openness));

        // the piece turns around its origin, which also moves the hinge. This moves the hinge back to its place
        var movement = hinge - Vector3.Transform(hinge, turn);
        piece.LocalRotation = closedRotation * turn;
        piece.LocalPosition = closedPosition + Vector3.Transform(movement, closedRotation);
    }
}
