namespace Vantor.Utils;

/// <summary>Begins each time without place, turn or scale of its own.</summary>
public class ResetTransformOnEnable : Component
{
    public bool resetLocalPosition;
    public bool resetLocalRotation;
    public bool resetScale;

    protected override void OnEnabled()
    {
        if (resetLocalPosition)
            Object.LocalPosition = Vector3.Zero;
        if (resetLocalRotation)
            Object.LocalRotation = Quaternion.Identity;
        if (resetScale)
            Object.LocalScale = Vector3.One;
    }
}
