namespace Vantor.Effects;

public class HighlightObjectEffect : ObjectEffect<HighlightEffectSettings>
{
    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HighlightEffect",
        static parent => parent.AddChild("highlight").PinAt(Anchor.Centre, size: Vector2.Zero).Add<HighlightObjectEffect>());

    Canvas? highlightCanvas;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HighlightEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        // only an interface element without a canvas of its own can be moved above the dark overlay
        if (effectReferences.rectTransform is null || effectReferences.targetObject.Get<Canvas>() is not null)
            return;

        effectReferences.objectCanvas = highlightCanvas = effectReferences.targetObject.Add<Canvas>();
        highlightCanvas.SortOrder = PersistentSystems.HighlightedObjectSortOrder;
        controller.focusHighlightController.Show();
    }

    protected override void OnTargetValueChange(TargetValues targetValues) { }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        if (highlightCanvas is null)
            return;

        highlightCanvas.NullIfDestroyed()?.Destroy();
        highlightCanvas = effectReferences.objectCanvas = null;
        controller.focusHighlightController.Hide();
    }
}
