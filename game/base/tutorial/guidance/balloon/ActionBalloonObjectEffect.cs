using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>What it leaves free around the target for the glove, and at the edges of the screen. The bar of balances lies at the top.</summary>
    const float RoomForGlove = 96, Distance = 18, Margin = 14, TopBar = 84;

    public static readonly Template<ObjectEffectBase> Template = new("ActionBalloonEffect", static parent =>
    {
        var view = BalloonDialogView.Build(parent, BalloonType.ACTION_LEFT_CHARACTER);
        return view.Object.Add<ActionBalloonObjectEffect>(balloon => balloon.balloonDialogView = view);
    });

    public BalloonDialogView balloonDialogView = null!;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, ActionBalloonEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        if (!effectSettings.followTarget)
            World.Scenes.Find<DialogControllerSystem>()?.SetRectTransformValues(rectTransform, effectSettings.balloonPosition, Vector2.Zero, Vector2.One);
        else if (effectSettings.transformEffect is { } place)
        {
            rectTransform.Pivot = place.pivot;
            Object.LocalAngles = place.rotation;
        }
        FillBalloon().Forget();
    }

    async Task FillBalloon()
    {
        balloonDialogView.SetText(effectSettings.dialogueText.Get());
        if (effectSettings.followTarget)
            balloonDialogView.FitWidth();
        balloonDialogView.Show();
        var filled = balloonDialogView.Fill(effectSettings.characterType);
        balloonDialogView.Murmur().Forget();
        await filled;
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        if (!effectSettings.followTarget || effectReferences.isSizeAnimation)
            return;
        var (target, size, pivot, screen) = (targetValues.rect, rectTransform.Size, rectTransform.Pivot, controller.canvas.Rect.Local);
        var free = new Box2(screen.Min + new Vector2(Margin) + size * pivot, screen.Max - new Vector2(Margin, TopBar) - size * (Vector2.One - pivot));
        var spot = effectSettings.transformEffect is { } place ? Vector2.Clamp(ObjectEffectHelper.CalculatePosition(target, place.offset, place.anchor), free.Min, free.Max) : FindRoom(target, size / 2, free);
        Object.Position = new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, spot), 0);
    }

    /// <summary>The middle of a balloon that lies beside its target: above it if it can, or else where it fits.</summary>
    /// <param name="half">Of the balloon's size.</param>
    /// <param name="free">Where its middle may be.</param>
    static Vector2 FindRoom(in Box2 target, Vector2 half, in Box2 free)
    {
        var middle = target.Centre;
        ReadOnlySpan<Vector2> places =
        [
            new(middle.X, target.Max.Y + Distance + half.Y),
            new(target.Min.X - Distance - half.X, middle.Y),
            new(MathF.Max(target.Max.X, middle.X + RoomForGlove) + Distance + half.X, middle.Y),
            new(middle.X, MathF.Min(target.Min.Y, middle.Y - RoomForGlove) - Distance - half.Y),
        ];
        foreach (var place in places)
        {
            var inside = Vector2.Clamp(place, free.Min, free.Max);
            var balloon = new Box2(inside - half, inside + half);
            if (balloon.Max.X <= target.Min.X || balloon.Min.X >= target.Max.X || balloon.Max.Y <= target.Min.Y || balloon.Min.Y >= target.Max.Y)
                return inside;
        }
        // the target fills the screen: below its top edge it hides least
        return new(free.Centre.X, free.Max.Y);
    }

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        balloonDialogView.Hide();
    }
}
