namespace Vantor.Effects;

public class HighlightObjectEffect : ObjectEffect<HighlightEffectSettings>
{
    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HighlightEffect",
        static parent => parent.Child("highlight").PinAt(new(0.5f), Vector2.Zero).Add<HighlightObjectEffect>());

    Canvas? lifted;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HighlightEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        // only an interface element without a canvas of its own can be moved above the dark overlay
        if (effectReferences.rectTransform is null || effectReferences.targetObject.Get<Canvas>() is not null)
            return;
        effectReferences.objectCanvas = lifted = effectReferences.targetObject.Add<Canvas>();
        lifted.SortOrder = PersistentSystems.LiftedOrder;
        controller.focusHighlightController.Show();
    }

    protected override void OnTargetValueChange(TargetValues targetValues) { }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        if (lifted is null)
            return;
        lifted.OrNull()?.Destroy();
        lifted = effectReferences.objectCanvas = null;
        controller.focusHighlightController.Hide();
    }
}
