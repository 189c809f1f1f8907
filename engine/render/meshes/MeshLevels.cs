namespace Engine;

/// <summary>The same shape with fewer and fewer triangles.</summary>
public readonly record struct MeshLevels(MeshData Full, MeshData Coarse, MeshData Least)
{
    /// <summary>So simple that it is always shown whole.</summary>
    public MeshLevels(MeshData mesh) : this(mesh, mesh, mesh) { }

    public MeshData this[MeshDetail detail] => detail switch
    {
        MeshDetail.Full => Full,
        MeshDetail.Coarse => Coarse,
        _ => Least,
    };
}
