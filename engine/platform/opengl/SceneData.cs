using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Engine.Platform;

/// <summary>The values that all surfaces and the sky of a picture share. The shaders receive them as vectors of four numbers, so their order must be the same
/// as in <see cref="SceneShaders"/>.</summary>
[StructLayout(LayoutKind.Sequential)]
struct SceneData
{
    public Vector3 ViewerPosition;
    public float AnimationSeconds;

    public Vector3 SunDirection;
    public float Gloom;

    public Vector3 SunLight;
    readonly float unused1;

    public Vector3 SkyLight;
    public float SnowStrength;

    public Vector3 GroundLight;
    readonly float unused2;

    public Vector3 HorizonColour;
    public float Greyness;

    public float HazeStart, HazeStrengthPerMetre, ShadowEdgeWidth, ShadowBias;

    /// <summary>See <see cref="SceneShadows.HeightMapRegion"/>.</summary>
    public Vector4 HeightMapRegion;

    public Vector3 ZenithColour;
    readonly float unused3;

    /// <summary>See <see cref="SceneShadows.HeightMapToLand"/>.</summary>
    public Vector4 HeightMapToLand;

    /// <summary>The position of a cloud (x and z), 1 / its radius, and how much sunlight it takes away.</summary>
    public Vector4 Cloud;

    [UnscopedRef]
    public readonly ReadOnlySpan<Vector4> AsVectors() => MemoryMarshal.Cast<SceneData, Vector4>(new ReadOnlySpan<SceneData>(in this));
}
