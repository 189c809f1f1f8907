using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The data that the graphics card reads for each object: three rows of its matrix, and a few numbers. Shadows need only the matrix.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly struct MeshInstance(in Matrix4x4 matrix,
    int paletteRowIndex = 0, float dirtSpotsPerMetre = 0, float highlight = 0, float walkedMetresOrTransparency = 0)
{
    public readonly Vector4 MatrixRowX = new(matrix.M11, matrix.M21, matrix.M31, matrix.M41);
    public readonly Vector4 MatrixRowY = new(matrix.M12, matrix.M22, matrix.M32, matrix.M42);
    public readonly Vector4 MatrixRowZ = new(matrix.M13, matrix.M23, matrix.M33, matrix.M43);
    public readonly float PaletteRowIndex = paletteRowIndex, DirtSpotsPerMetre = dirtSpotsPerMetre, Highlight = highlight;

    /// <summary>For an object with a soft surface, such as smoke or glass: its transparency, from 0 to 1 (invisible). For all others: the metres that they have
    /// walked.</summary>
    public readonly float WalkedMetresOrTransparency = walkedMetresOrTransparency;

    public Matrix4x4 WorldMatrix => new(
        MatrixRowX.X, MatrixRowY.X, MatrixRowZ.X, 0,
        MatrixRowX.Y, MatrixRowY.Y, MatrixRowZ.Y, 0,
        MatrixRowX.Z, MatrixRowY.Z, MatrixRowZ.Z, 0,
        MatrixRowX.W, MatrixRowY.W, MatrixRowZ.W, 1);
}

/// <summary>Consecutive instances that share a mesh.</summary>
public readonly record struct MeshInstanceRange(MeshData Mesh, int Start, int Count);

/// <summary>A list of objects in the order in which they are drawn. Its arrays are reused in each frame.</summary>
public sealed class MeshInstanceList
{
    MeshInstance[] instances = new MeshInstance[256];
    int rangeStart;

    public List<MeshInstanceRange> SameMeshRanges { get; } = [];
    public int InstanceCount { get; private set; }
    public ReadOnlySpan<MeshInstance> Instances => instances.AsSpan(0, InstanceCount);

    internal void Clear()
    {
        SameMeshRanges.Clear();
        InstanceCount = 0;
        rangeStart = 0;
    }

    internal void Add(in MeshInstance instance)
    {
        if (InstanceCount == instances.Length)
            Array.Resize(ref instances, InstanceCount * 2);
        instances[InstanceCount++] = instance;
    }

    /// <summary>Replaces the content of this list by all instances of another list that are in view.</summary>
    internal void CopyVisible(MeshInstanceList source, in Frustum frustum)
    {
        Clear();
        foreach (var range in source.SameMeshRanges)
        {
            foreach (var instance in source.Instances.Slice(range.Start, range.Count))
            {
                var worldBounds = range.Mesh.Bounds.Transform(instance.WorldMatrix);
                if (frustum.Intersects(worldBounds))
                    Add(instance);
            }

            SetMeshOfNewInstances(range.Mesh);
        }
    }

    /// <summary>Sets the mesh of all instances that were added since the last call.</summary>
    internal void SetMeshOfNewInstances(MeshData mesh)
    {
        var count = InstanceCount - rangeStart;
        if (count > 0 && mesh.Indices.Length > 0)
            SameMeshRanges.Add(new MeshInstanceRange(mesh, rangeStart, count));
        rangeStart = InstanceCount;
    }
}
