namespace Engine;

/// <summary>A part of a model that can move by itself.</summary>
/// <param name="ParentIndex">Index of the part that it is attached to; -1 for the first one, which is the model's body.</param>
/// <param name="ToParent">The matrix from its own coordinates, whose origin is the pivot, to those of its parent.</param>
public sealed record ModelPart(string Name, int ParentIndex, Matrix4x4 ToParent);

/// <summary>A named place on a model, for example for a sign, for smoke or for a camera.</summary>
public sealed record ModelAttachmentPoint(string Name, int PartIndex, Matrix4x4 ToPart)
{
    public Vector3 Position => ToPart.Translation;
}
