using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A corner of a triangle in 20 bytes. Its normal is stored in steps of 1/127.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly struct Vertex(Vector3 position, Vector3 normal, byte colourIndex, byte windSwayCentimetres,
    sbyte walkSwingStrength = 0, byte swingPivotHeightIn2CmSteps = 0)
{
    public readonly Vector3 Position = position;
    readonly sbyte normalX = (sbyte)MathF.Round(normal.X * 127);
    readonly sbyte normalY = (sbyte)MathF.Round(normal.Y * 127);
    readonly sbyte normalZ = (sbyte)MathF.Round(normal.Z * 127);

    /// <summary>How far the vertex swings along z while the model walks, as hundredths of its distance below the pivot.</summary>
    public readonly sbyte WalkSwingStrength = walkSwingStrength;

    /// <summary>The colour of the vertex, as an index into the model's palette.</summary>
    public readonly byte ColourIndex = colourIndex;

    /// <summary>How far the wind moves the vertex, in centimetres.</summary>
    public readonly byte WindSwayCentimetres = windSwayCentimetres;

    /// <summary>The height of the pivot, such as the hip, about which the vertex swings while the model walks. Given in steps of 2 centimetres.</summary>
    public readonly byte SwingPivotHeightIn2CmSteps = swingPivotHeightIn2CmSteps;
    readonly byte unused;

    public Vector3 Normal => new Vector3(normalX, normalY, normalZ) / 127;
}
