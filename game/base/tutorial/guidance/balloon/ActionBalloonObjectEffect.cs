using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>What it leaves free around the target, and at the edges of the screen. The bar of balances lies at the top.</summary>
    const float Distance = 18, Margin = 14, TopBar = 84, PageSeconds = 0.4f, LargestHead = 200;

    /// <summary>What it may hide to lie nearer by a unit.</summary>
    const float Nearness = 8;

    /// <summary>To hide the target itself is so much worse than anything else.</summary>
    const float WeightOfTarget = 4;

    /// <summary>It moves to another place only if it loses so much less there.</summary>
    const float WorthMoving = 1500;

    /// <summary>To hide the face of whoever speaks.</summary>
    const float CostOfSpeaker = 8000;

    /// <summary>How close together it tries places.</summary>
    const float Step = 40;

    /// <summary>Where its middle lies, from the target's.</summary>
    Vector2? fromTarget;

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
        fromTarget = null;
        FillBalloon().Forget();
        StartRoutine(StayClear());
    }

    /// <summary>What lies around the target moves, too.</summary>
    IEnumerator StayClear()
    {
        while (true)
        {
            yield return new WaitSeconds(PageSeconds);
            OnTargetValueChange(effectReferences.targetValues);
        }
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
        if (IsDestroyed || !Object.ActiveInHierarchy)
            return;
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
        var (target, half, screen) = (targetValues.rect, rectTransform.Size / 2, controller.canvas.Rect.Local);
        var free = new Box2(screen.Min + new Vector2(Margin) + half, screen.Max - new Vector2(Margin, TopBar) - half);
        fromTarget = FindRoom(target, half, free) - target.Centre;
        Object.Position = new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas, target.Centre + fromTarget.Value + (rectTransform.Pivot - new Vector2(0.5f)) * 2 * half), 0);
    }

    /// <summary>The middle of a balloon that lies near its target and hides as little as it can.</summary>
    /// <param name="half">Of the balloon's size.</param>
    /// <param name="free">Where its middle may be.</param>
    Vector2 FindRoom(Box2 target, Vector2 half, Box2 free)
    {
        Vector2? own = effectSettings.transformEffect is { } wanted ? ObjectEffectHelper.CalculatePosition(target, wanted.offset, wanted.anchor) + (new Vector2(0.5f) - wanted.pivot) * 2 * half : null;
        // a place within the target is kept free for whoever speaks
        if (own is { } kept && target.Contains(kept))
            return Vector2.Clamp(kept, free.Min, free.Max);
        var around = controller.surroundings;
        around.Look(effectReferences, this);
        around.Add(target.Grow(Distance), WeightOfTarget);
        var (best, least) = (free.Centre, float.MaxValue);
        if (fromTarget is { } before)
            Try(target.Centre + before, -WorthMoving);
        if (least < 0)
            return best;
        if (own is { } beside)
            Try(beside, -WorthMoving);
        Try(target.Centre + new Vector2(0, target.Height / 2 + half.Y + Distance));
        for (var x = target.Centre.X - MathF.Floor((target.Centre.X - free.Min.X) / Step) * Step; x <= free.Max.X; x += Step)
            for (var y = free.Max.Y; y >= free.Min.Y; y -= Step)
                Try(new(x, y));
        return best;

        void Try(Vector2 place, float bonus = 0)
        {
            var inside = Vector2.Clamp(place, free.Min, free.Max);
            var balloon = new Box2(inside - half, inside + half);
            var loss = around.Measure(balloon) + Nearness * Vector2.Distance(inside, target.Centre) + bonus + (CoversSpeaker(balloon) ? CostOfSpeaker : 0);
            if (loss < least)
                (best, least) = (inside, loss);
        }
    }

    public override void AddTo(Surroundings seen)
    {
        if (fromTarget is { } way)
            seen.Add(Box2.FromSize(effectReferences.targetValues.rect.Centre + way, Vector2.Zero).Grow(rectTransform.Size / 2));
    }

    bool CoversSpeaker(in Box2 balloon) => speaker.OrNone() is { } seen && balloon.Overlaps(FaceOf(new(ToCanvas(seen.Rect.World.Min), ToCanvas(seen.Rect.World.Max)), isFigure: seen.Rect.Size.Y >= LargestHead));

    /// <summary>A whole figure has its face in the upper half.</summary>
    static Box2 FaceOf(in Box2 seen, bool isFigure) => isFigure ? new(seen.Min + seen.Size * new Vector2(0.25f, 0.4f), seen.Min + seen.Size * new Vector2(0.75f, 0.9f)) : seen;

    Vector2 ToCanvas(Vector2 place) => (place - ObjectEffectHelper.LocalToWorldPosition(controller.canvas, Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        StopAllRoutines();
        balloonDialogView.Hide();
    }
}
