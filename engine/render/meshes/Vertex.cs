using System.Runtime.InteropServices;

namespace Engine;

/// <summary>One corner of a triangle in 20 bytes: its normal is kept in steps of 1/127.</summary>
[StructLayout(LayoutKind.Sequential, Pack = 4)]
public readonly struct Vertex(Vector3 position, Vector3 normal, byte slot, byte sway, sbyte swing = 0, byte pivot = 0)
{
    public readonly Vector3 Position = position;
    readonly sbyte normalX = (sbyte)MathF.Round(normal.X * 127), normalY = (sbyte)MathF.Round(normal.Y * 127), normalZ = (sbyte)MathF.Round(normal.Z * 127);

    /// <summary>How far a stride moves it along z, in steps of 1/100 for each metre below its pivot.</summary>
    public readonly sbyte Swing = swing;

    /// <summary>Which colour of the palette.</summary>
    public readonly byte Slot = slot;

    /// <summary>How far wind moves it, in steps of 1/100.</summary>
    public readonly byte Sway = sway;

    /// <summary>The height about which it swings, in steps of 1/50.</summary>
    public readonly byte Pivot = pivot;
    readonly byte unused;

    public Vector3 Normal => new Vector3(normalX, normalY, normalZ) / 127;
}
