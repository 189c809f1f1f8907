namespace Vantor;

/// <summary>The camera above the city. In a narrow window, it shows more at the top and bottom instead of less at the sides.</summary>
public sealed class CityCamera : VirtualCamera
{
    /// <summary>
    /// The smallest ratio of the window's width to its height at which the view has its normal height. In narrower windows, the view gets taller.
    /// </summary>
    const float MinWidthToHeight = 16 / 9f;

    public override bool BlendsAroundGround => true;

    public override CameraView GetView(float aspectRatio)
    {
        // the height of the view grows with the tangent of half its angle
        var heightFactor = MathF.Max(1, MinWidthToHeight / aspectRatio);
        var tangentOfHalfAngle = MathF.Tan(VerticalFieldOfViewDegrees * MathF.PI / 360) * heightFactor;
        return base.GetView(aspectRatio) with { VerticalFieldOfViewDegrees = MathF.Atan(tangentOfHalfAngle) * 360 / MathF.PI };
    }
}
