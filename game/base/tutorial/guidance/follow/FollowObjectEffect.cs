namespace Vantor.Effects;

/// <summary>Keeps an interface element at the position of another object. It returns to its original parent when the effect ends.</summary>
public class FollowObjectEffect : ObjectEffect<FollowEffectSettings>
{
    public static readonly PooledTemplate<ObjectEffectBase> Template = new("FollowEffect",
        static parent => parent.AddChild("follow").PinAt(Anchor.Centre, size: Vector2.Zero).Add<FollowObjectEffect>());

    SceneObject? originalParent;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, FollowEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        var movedElement = effectSettings.followObject;
        if (movedElement is null)
            return;

        // the element is a child of this effect until the effect ends
        originalParent = movedElement.Object.Parent;
        movedElement.Object.SetParent(Object);

        movedElement.Pivot = effectSettings.transformEffect.pivot;
        movedElement.Object.LocalEulerAngles = effectSettings.transformEffect.rotation;
        movedElement.Object.SetActive(true);
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        if (!effectReferences.isSizeAnimation)
            effectSettings.followObject?.Object.Position = GetPosition(targetValues, effectSettings.transformEffect);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        if (originalParent.NullIfDestroyed() is { } parent)
            effectSettings.followObject?.Object.SetParent(parent);
        originalParent = null;
    }
}
