namespace Vantor.Effects;

public class FocusObjectEffect : ObjectEffect<FocusEffectSettings>
{
    /// <summary>The length of the dark areas around the spotlight. It is larger than any screen.</summary>
    const float DarkAreaLength = 6000;

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("FocusEffect", static parent =>
    {
        var focusObject = parent.AddChild("focus").PinAt(Anchor.Centre, size: Vector2.Zero);
        return focusObject.Add<FocusObjectEffect>(focus =>
        {
            focus.mask = focusObject.AddChild("mask").PinAt(Anchor.Centre, size: new(100)).Rect!;
            focus.spotlight = focus.mask.Object.AddPicture(Icons.Get("spotlight"), 100);
            focus.spotlight.Style = PictureStyle.Stretch;
            focus.spotlight.Object.FillParent().Add<CachedUiLayer>();
            AddDarkArea(new(0, 0), new(0, 1), new(1, 0.5f), new(DarkAreaLength, DarkAreaLength));
            AddDarkArea(new(1, 0), new(1, 1), new(0, 0.5f), new(DarkAreaLength, DarkAreaLength));
            AddDarkArea(new(0, 1), new(1, 1), new(0.5f, 0), new(0, DarkAreaLength / 2));
            AddDarkArea(new(0, 0), new(1, 0), new(0.5f, 1), new(0, DarkAreaLength / 2));

            void AddDarkArea(Vector2 min, Vector2 max, Vector2 pivot, Vector2 size)
            {
                var side = focus.mask.Object.AddChild("dark");
                side.Rect!.AnchorMin = min;
                side.Rect.AnchorMax = max;
                side.Rect.Pivot = pivot;
                side.Rect.SizeDelta = size;
                side.Rect.AnchoredPosition = Vector2.Zero;
                side.AddBackground(Theme.MediumOverlay);

                // store each dark area as a texture, because it moves in every frame while the player drags the city
                side.Add<CachedUiLayer>();
            }
        });
    });

    public AnchoredRect mask = null!;
    public Image spotlight = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, FocusEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        Object.SetAsFirstSibling();
        mask.Object.SetParent(controller.focusHighlightController.GetContent(), keepWorld: false);
        controller.focusHighlightController.Show();
        spotlight.Picture = effectSettings.overrideSprite ? effectSettings.sprite : Icons.Get("spotlight");
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        // round to whole pixels; otherwise a bright line appears between the spotlight and the dark areas
        var halfPixels = controller.canvas.PixelsPerUnit / 2;
        mask.SizeDelta = Vector2.Round(targetValues.rect.Size * effectSettings.size * halfPixels) / halfPixels;
        mask.Object.Position = new(Vector2.Round(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, targetValues.rect.Centre)), 0);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        mask.Object.SetParent(Object, keepWorld: false);
        controller.focusHighlightController.Hide();
    }
}
