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
        balloonDialogView.Say(effectSettings.dialogueText.Get());
        balloonDialogView.Show();
        var filled = balloonDialogView.Fill(effectSettings.characterType);
        balloonDialogView.Murmur().Forget();
        await filled;
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        if (!effectSettings.followTarget || effectReferences.isSizeAnimation)
            return;
        Object.Position = effectSettings.transformEffect is { } place ? GetPosition(targetValues, place)
            : new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, FindRoom(targetValues.rect, rectTransform.Size, controller.canvas.Rect.Local)), 0);
    }

    /// <summary>The middle of a balloon that lies beside its target: above it if it can, or else where it fits.</summary>
    public static Vector2 FindRoom(in Box2 target, Vector2 size, in Box2 screen)
    {
        var (half, middle) = (size / 2, target.Centre);
        var free = new Box2(screen.Min + new Vector2(Margin) + half, screen.Max - new Vector2(Margin, TopBar) - half);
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
