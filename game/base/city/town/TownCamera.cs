namespace Vantor;

/// <summary>Sees the same streets in a narrow window as in a wide one: what the window lacks in width, the picture gains in height.</summary>
public sealed class TownCamera : VirtualCamera
{
    /// <summary>The buttons at both edges stand clear of the buildings in such a window.</summary>
    const float Wide = 16 / 9f;

    public override View GetView(float widthToHeight)
    {
        var half = MathF.Tan(FieldOfView * MathF.PI / 360) * MathF.Max(1, Wide / widthToHeight);
        return base.GetView(widthToHeight) with { FieldOfView = MathF.Atan(half) * 360 / MathF.PI };
    }
}
