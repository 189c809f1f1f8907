using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>Distances to the target and to the screen edges, in canvas units. The balances are shown at the top.</summary>
    const float Distance = 18, Margin = 14, TopBar = 84, PageSeconds = 0.4f, LargestHead = 200;

    /// <summary>The cost of each unit of distance from the target.</summary>
    const float Nearness = 8;

    /// <summary>The cost of covering the target itself, compared to other elements.</summary>
    const float WeightOfTarget = 4;

    /// <summary>The balloon only moves to another position if that saves at least this cost.</summary>
    const float WorthMoving = 1500;

    /// <summary>The cost of covering the speaker's face.</summary>
    const float CostOfSpeaker = 8000;

    /// <summary>The distance between the positions that are tried.</summary>
    const float Step = 40;

    /// <summary>The balloon's centre relative to the target's, or null before it is placed.</summary>
    Vector2? fromTarget;

    public static readonly Template<ObjectEffectBase> Template = new("ActionBalloonEffect", static parent =>
    {
        var view = BalloonDialogView.Build(parent, BalloonType.ACTION_LEFT_CHARACTER);
        return view.Object.Add<ActionBalloonObjectEffect>(balloon => balloon.balloonDialogView = view);
    });

    public BalloonDialogView balloonDialogView = null!;

    /// <summary>The speaker's portrait elsewhere on the screen, which the balloon shouldn't cover. Null if there is none.</summary>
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

    /// <summary>Updates the position regularly, because the elements around the target can move.</summary>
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
        // on a page that is just opening, the speaker's portrait may appear a moment later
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

    /// <summary>Returns the centre of the position near the target at which the balloon hides least.</summary>
    /// <param name="half">Half of the balloon's size.</param>
    /// <param name="free">The area in which the centre may lie.</param>
    Vector2 FindRoom(Box2 target, Vector2 half, Box2 free)
    {
        Vector2? configured = effectSettings.transformEffect is { } wanted ? ObjectEffectHelper.CalculatePosition(target, wanted.offset, wanted.anchor) + (new Vector2(0.5f) - wanted.pivot) * 2 * half : null;
        // a configured position inside the target has room for the balloon, so no other one is searched for
        if (configured is { } reserved && target.Contains(reserved))
            return Vector2.Clamp(reserved, free.Min, free.Max);
        var costs = controller.surroundings;
        costs.Look(effectReferences, this);
        costs.Add(target.Grow(Distance), WeightOfTarget);
        var (best, lowestCost) = (free.Centre, float.MaxValue);
        if (fromTarget is { } before)
            Try(target.Centre + before, -WorthMoving);
        if (lowestCost < 0)
            return best;
        if (configured is { } preferred)
            Try(preferred, -WorthMoving);
        Try(target.Centre + new Vector2(0, target.Height / 2 + half.Y + Distance));
        for (var x = target.Centre.X - MathF.Floor((target.Centre.X - free.Min.X) / Step) * Step; x <= free.Max.X; x += Step)
            for (var y = free.Max.Y; y >= free.Min.Y; y -= Step)
                Try(new(x, y));
        return best;

        void Try(Vector2 place, float bonus = 0)
        {
            var clamped = Vector2.Clamp(place, free.Min, free.Max);
            var balloon = new Box2(clamped - half, clamped + half);
            var cost = costs.Measure(balloon) + Nearness * Vector2.Distance(clamped, target.Centre) + bonus + (CoversSpeaker(balloon) ? CostOfSpeaker : 0);
            if (cost < lowestCost)
                (best, lowestCost) = (clamped, cost);
        }
    }

    public override void AddTo(Surroundings seen)
    {
        if (fromTarget is { } way)
            seen.Add(Box2.FromSize(effectReferences.targetValues.rect.Centre + way, Vector2.Zero).Grow(rectTransform.Size / 2));
    }

    bool CoversSpeaker(in Box2 balloon) => speaker.OrNone() is { } seen && balloon.Overlaps(FaceOf(new(ToCanvas(seen.Rect.World.Min), ToCanvas(seen.Rect.World.Max)), isFigure: seen.Rect.Size.Y >= LargestHead));

    /// <summary>Returns the area of the face, which is in the upper half of a full figure.</summary>
    static Box2 FaceOf(in Box2 seen, bool isFigure) => isFigure ? new(seen.Min + seen.Size * new Vector2(0.25f, 0.4f), seen.Min + seen.Size * new Vector2(0.75f, 0.9f)) : seen;

    Vector2 ToCanvas(Vector2 place) => (place - ObjectEffectHelper.LocalToWorldPosition(controller.canvas, Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        StopAllRoutines();
        balloonDialogView.Hide();
    }
}
