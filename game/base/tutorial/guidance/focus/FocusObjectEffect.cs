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
        var canvas = controller.canvas;
        var centreInPixels = canvas.ConvertToScreen(targetValues.rect.Centre);
        var sizeInPixels = targetValues.rect.Size * effectSettings.size * canvas.PixelsPerUnit;

        // the edges must lie on whole pixels; otherwise, a bright line appears between the spotlight and the dark areas
        var evenSizeInPixels = 2 * Vector2.Round(sizeInPixels / 2);
        mask.SizeDelta = evenSizeInPixels / canvas.PixelsPerUnit;
        mask.Object.Position = new(Vector2.Round(centreInPixels), 0);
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
            // the spotlight fills the mask, and OnTargetValueChange sets the size of both
            focus.mask = focus.Object.AddChild("mask").PinAt(Anchor.Centre, size: new(100)).Rect!;
            focus.spotlight = focus.mask.Object.AddPicture(Icons.Get("spotlight"), 100);
            focus.spotlight.Style = PictureStyle.Stretch;
            focus.spotlight.Object.FillParent().Add<CachedUiLayer>();

            focus.DarkenRestOfScreen();
        });
    }

    void DarkenRestOfScreen()
    {
        DarkenBeside(Anchor.Left);
        DarkenBeside(Anchor.Right);
        DarkenAboveOrBelow(Anchor.Top);
        DarkenAboveOrBelow(Anchor.Bottom);
    }

    /// <summary>Darkens everything on the left or on the right of the spotlight, over the whole height of the screen.</summary>
    void DarkenBeside(Vector2 side)
    {
        var area = AddDarkArea(side);
        area.AnchorMin = side with { Y = 0 };
        area.AnchorMax = side with { Y = 1 };
        area.SizeDelta = new(DarkAreaLength);
    }

    /// <summary>Darkens the part of the screen above or below the spotlight. This part is exactly as wide as the spotlight.</summary>
    void DarkenAboveOrBelow(Vector2 side)
    {
        var area = AddDarkArea(side);
        area.AnchorMin = side with { X = 0 };
        area.AnchorMax = side with { X = 1 };
        area.SizeDelta = new(0, DarkAreaLength / 2);
    }

    /// <summary>Adds a dark area outside one side of the spotlight. The caller sets its size.</summary>
    AnchoredRect AddDarkArea(Vector2 side)
    {
        var area = mask.Object.AddChild("dark");
        area.AddBackground(Theme.MediumOverlay);

        // store each dark area as a texture, because it moves in every frame while the player drags the city
        area.Add<CachedUiLayer>();

        // the opposite side of the dark area touches the spotlight
        area.Rect!.Pivot = Vector2.One - side;
        area.Rect.AnchoredPosition = Vector2.Zero;
        return area.Rect;
    }
}
