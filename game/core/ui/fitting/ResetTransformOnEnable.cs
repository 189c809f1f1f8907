namespace Vantor.Utils;

/// <summary>Resets position, rotation or scale each time the object is activated.</summary>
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
