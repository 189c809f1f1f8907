using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>What it leaves free around the target for the glove, and at the edges of the screen. The bar of balances lies at the top.</summary>
    const float RoomForGlove = 96, Distance = 18, Margin = 14, TopBar = 84, PageSeconds = 0.4f, LargestHead = 200;

    public static readonly Template<ObjectEffectBase> Template = new("ActionBalloonEffect", static parent =>
    {
        var view = BalloonDialogView.Build(parent, BalloonType.ACTION_LEFT_CHARACTER);
        return view.Object.Add<ActionBalloonObjectEffect>(balloon => balloon.balloonDialogView = view);
    });

    public BalloonDialogView balloonDialogView = null!;

    /// <summary>Whoever speaks, where he is seen himself; his face stays free.</summary>
    UICharacter? speaker;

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
        FitBalloon();
        balloonDialogView.Show();
        var filled = balloonDialogView.Fill(effectSettings.characterType);
        balloonDialogView.Murmur().Forget();
        await filled;
        // on a page that just opens, the speaker himself may come a moment later
        await Wait.Seconds(PageSeconds);
        if (!IsDestroyed && Object.ActiveInHierarchy)
            FitBalloon();
    }

    void FitBalloon()
    {
        speaker = balloonDialogView.ShowFaceOf(effectSettings.characterType);
        if (effectSettings.followTarget)
            balloonDialogView.FitWidth();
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
    Vector2 FindRoom(in Box2 target, Vector2 half, in Box2 free)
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
            if (!balloon.Overlaps(target) && !CoversSpeaker(balloon))
                return inside;
        }
        // the target fills the screen: below its top edge it hides least
        return new(free.Centre.X, free.Max.Y);
    }

    /// <summary>There is room beside a head, but not beside a whole figure.</summary>
    bool CoversSpeaker(in Box2 balloon) => speaker.OrNone() is { } seen && seen.Rect.Size.Y < LargestHead && balloon.Overlaps(new(ToCanvas(seen.Rect.World.Min), ToCanvas(seen.Rect.World.Max)));

    Vector2 ToCanvas(Vector2 place) => (place - ObjectEffectHelper.LocalToWorldPosition(controller.canvas, Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        balloonDialogView.Hide();
    }
}
