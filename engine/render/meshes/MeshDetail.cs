namespace Engine;

/// <summary>How much of its shape a mesh shows: what is small in the picture needs few triangles.</summary>
public enum MeshDetail
{
    Full,
    Coarse,
    Least,
}
