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
        // Round the centre and half of the size to whole pixels, so that the edges also lie on whole pixels.
        // Otherwise, a bright line appears between the spotlight and the dark areas.
        var halfPixelsPerUnit = controller.canvas.PixelsPerUnit / 2;
        var halfSizeInPixels = Vector2.Round(targetValues.rect.Size * effectSettings.size * halfPixelsPerUnit);
        mask.SizeDelta = halfSizeInPixels / halfPixelsPerUnit;

        var centre = Vector2.Round(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, targetValues.rect.Centre));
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
        // on the left and on the right, as high as the screen
        var sideSize = new Vector2(DarkAreaLength, DarkAreaLength);
        AddDarkArea(anchorMin: new(0, 0), anchorMax: new(0, 1), pivot: new(1, 0.5f), sideSize);
        AddDarkArea(anchorMin: new(1, 0), anchorMax: new(1, 1), pivot: new(0, 0.5f), sideSize);

        // above and below, only as wide as the spotlight
        var gapSize = new Vector2(0, DarkAreaLength / 2);
        AddDarkArea(anchorMin: new(0, 1), anchorMax: new(1, 1), pivot: new(0.5f, 0), gapSize);
        AddDarkArea(anchorMin: new(0, 0), anchorMax: new(1, 0), pivot: new(0.5f, 1), gapSize);
    }

    /// <summary>Adds a dark area at one side of the spotlight.</summary>
    /// <param name="addedSize">How much larger the area is than the distance between its two anchors.</param>
    void AddDarkArea(Vector2 anchorMin, Vector2 anchorMax, Vector2 pivot, Vector2 addedSize)
    {
        var area = mask.Object.AddChild("dark");
        area.Rect!.AnchorMin = anchorMin;
        area.Rect.AnchorMax = anchorMax;
        area.Rect.Pivot = pivot;
        area.Rect.SizeDelta = addedSize;
        area.Rect.AnchoredPosition = Vector2.Zero;
        area.AddBackground(Theme.MediumOverlay);

        // store each dark area as a texture, because it moves in every frame while the player drags the city
        area.Add<CachedUiLayer>();
    }
}
