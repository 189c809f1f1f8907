namespace Engine;

/// <summary>The same shape in three levels of detail.</summary>
public readonly record struct MeshDetailLevels(MeshData Full, MeshData Coarse, MeshData Lowest)
{
    /// <summary>Uses one mesh for all levels, for shapes that have few triangles anyway.</summary>
    public MeshDetailLevels(MeshData mesh) : this(mesh, mesh, mesh) { }

    public MeshData this[MeshDetail detail] => detail switch
    {
        MeshDetail.Full => Full,
        MeshDetail.Coarse => Coarse,
        _ => Lowest,
    };
}
