namespace Vantor.Effects;

/// <summary>A spotlight on an object. The rest of the screen is darkened.</summary>
public class FocusObjectEffect : ObjectEffect<FocusEffectSettings>
{
    /// <summary>The length of the dark areas around the spotlight. It is larger than any screen.</summary>
    const float DarkAreaLength = 6000;

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("FocusEffect", Build);

    /// <summary>Everything that is visible of this effect: the spotlight, and the dark areas around it.</summary>
    public AnchoredRect mask = null!;
    public Image spotlight = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, FocusEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        Object.SetAsFirstSibling();

        // all spotlights share one overlay, so everything that is visible of this effect moves there until the effect ends
        var sharedOverlay = controller.focusHighlightController;
        mask.Object.SetParent(sharedOverlay.GetContent(), keepWorld: false);
        sharedOverlay.Show();

        spotlight.Picture = effectSettings.overrideSprite ? effectSettings.sprite : Icons.Get("spotlight");
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        // The edges of the spotlight must lie on whole pixels, so its centre and half of its size are rounded.
        // Otherwise, a bright line appears between the spotlight and the dark areas.
        var centre = Vector2.Round(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, targetValues.rect.Centre));
        var pixelsPerUnit = controller.canvas.PixelsPerUnit;
        var sizeInPixels = targetValues.rect.Size * effectSettings.size * pixelsPerUnit;
        var halfSizeInPixels = Vector2.Round(sizeInPixels / 2);

        mask.SizeDelta = 2 * halfSizeInPixels / pixelsPerUnit;
        mask.Object.Position = new(centre, 0);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        mask.Object.SetParent(Object, keepWorld: false);
        controller.focusHighlightController.Hide();
    }

    // --- layout

    static FocusObjectEffect Build(SceneObject parent)
    {
        var focusObject = parent.AddChild("focus").PinAt(Anchor.Centre, size: Vector2.Zero);
        return focusObject.Add<FocusObjectEffect>(static focus =>
        {
            // OnTargetValueChange sets the real size, and the spotlight fills it
            focus.mask = focus.Object.AddChild("mask").PinAt(Anchor.Centre, size: new(100)).Rect!;
            focus.spotlight = focus.mask.Object.AddPicture(Icons.Get("spotlight"), 100);
            focus.spotlight.Style = PictureStyle.Stretch;
            focus.spotlight.Object.FillParent().Add<CachedUiLayer>();

            focus.AddDarkAreas();
        });
    }

    /// <summary>Adds the dark areas that cover the screen on all four sides of the spotlight.</summary>
    void AddDarkAreas()
    {
        // the areas on the left and on the right are higher than the screen
        var sizeBesideSpotlight = new Vector2(DarkAreaLength, DarkAreaLength);
        AddDarkArea(Anchor.BottomLeft, Anchor.TopLeft, touchingEdge: Anchor.Right, sizeBesideSpotlight);
        AddDarkArea(Anchor.BottomRight, Anchor.TopRight, touchingEdge: Anchor.Left, sizeBesideSpotlight);

        // those above and below fill the gap between them, so they are as wide as the spotlight
        var sizeInGap = new Vector2(0, DarkAreaLength / 2);
        AddDarkArea(Anchor.TopLeft, Anchor.TopRight, touchingEdge: Anchor.Bottom, sizeInGap);
        AddDarkArea(Anchor.BottomLeft, Anchor.BottomRight, touchingEdge: Anchor.Top, sizeInGap);
    }

    /// <summary>Adds a dark area at the edge of the spotlight that lies between two of its corners.</summary>
    /// <param name="touchingEdge">The edge of the dark area that touches the spotlight.</param>
    /// <param name="addedSize">The size of the dark area, in addition to the length of the spotlight's edge.</param>
    void AddDarkArea(Vector2 firstCorner, Vector2 secondCorner, Vector2 touchingEdge, Vector2 addedSize)
    {
        var area = mask.Object.AddChild("dark");
        area.Rect!.AnchorMin = firstCorner;
        area.Rect.AnchorMax = secondCorner;
        area.Rect.Pivot = touchingEdge;
        area.Rect.SizeDelta = addedSize;
        area.Rect.AnchoredPosition = Vector2.Zero;
        area.AddBackground(Theme.MediumOverlay);

        // store each dark area as a texture, because it moves in every frame while the player drags the city
        area.Add<CachedUiLayer>();
    }
}
