namespace Engine;

/// <summary>A piece of a model that can move by itself.</summary>
/// <param name="Parent">Index of the part that it hangs on; -1 for the first, which is the model's body.</param>
/// <param name="Place">From its own coordinates, whose origin is the pivot, to those of its parent.</param>
public sealed record ModelPart(string Name, int Parent, Matrix4x4 Place);

/// <summary>A named place on a model: where a sign, smoke or a camera belongs.</summary>
public sealed record ModelPoint(string Name, int Part, Matrix4x4 Place)
{
    public Vector3 Position => Place.Translation;
}
