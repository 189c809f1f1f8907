namespace Engine;

/// <summary>How detailed a mesh is. An object that is small in the picture needs few triangles.</summary>
public enum MeshDetail
{
    Full,
    Coarse,
    Lowest,
}
