namespace Vantor;

/// <summary>The camera above the city. In a narrow window, it shows more at the top and bottom instead of less at the sides.</summary>
public sealed class CityCamera : VirtualCamera
{
    /// <summary>
    /// The smallest ratio of the window's width to its height at which the view has its normal height. In narrower windows, the view gets taller.
    /// </summary>
    const float MinWidthToHeight = 16 / 9f;

    public override CameraView GetView(float aspectRatio)
    {
        var half = MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360) * MathF.Max(1, MinWidthToHeight / aspectRatio);
        return base.GetView(aspectRatio) with { VerticalFieldOfViewDegrees = MathF.Atan(half) * 360 / MathF.PI };
    }
}
