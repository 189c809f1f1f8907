namespace Vantor.Effects;

/// <summary>Draws an interface element above the darkened screen, by giving it a canvas of its own.</summary>
public class HighlightObjectEffect : ObjectEffect<HighlightEffectSettings>
{
    public static readonly PooledTemplate<ObjectEffectBase> Template = new("HighlightEffect",
        static parent => parent.AddChild("highlight").PinAt(Anchor.Centre, size: Vector2.Zero).Add<HighlightObjectEffect>());

    /// <summary>The canvas that this effect has added to the element. Null if the element can't be highlighted.</summary>
    Canvas? highlightCanvas;

    /// <summary>Darkens the screen, except for the element at which this effect points.</summary>
    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, HighlightEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);

        // only an interface element without a canvas of its own can be drawn above the dark overlay
        var isInterfaceElement = effectReferences.rectTransform is not null;
        var hasOwnCanvas = effectReferences.targetObject.Get<Canvas>() is not null;
        if (!isInterfaceElement || hasOwnCanvas)
            return;

        highlightCanvas = effectReferences.targetObject.Add<Canvas>();
        highlightCanvas.SortOrder = PersistentSystems.HighlightedObjectSortOrder;
        effectReferences.objectCanvas = highlightCanvas;

        // shows the dark overlay
        controller.focusHighlightController.Show();
    }

    // the canvas moves together with its element
    protected override void OnTargetValueChange(TargetValues targetValues) { }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        if (highlightCanvas is null)
            return;

        // the canvas no longer exists if its element was destroyed
        highlightCanvas.NullIfDestroyed()?.Destroy();
        highlightCanvas = null;
        effectReferences.objectCanvas = null;
        controller.focusHighlightController.Hide();
    }
}
