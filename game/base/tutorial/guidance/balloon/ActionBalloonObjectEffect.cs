using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>Distances to the target and to the screen edges, in canvas units. The balances are shown at the top.</summary>
    const float TargetMargin = 18, ScreenMargin = 14, TopBarHeight = 84, UpdateInterval = 0.4f, MinFigureHeight = 200;

    /// <summary>The cost of each unit of distance from the target.</summary>
    const float DistanceCost = 8;

    /// <summary>The cost of covering the target itself, compared to other elements.</summary>
    const float TargetWeight = 4;

    /// <summary>The balloon only moves to another position if that saves at least this cost.</summary>
    const float MinSavedCost = 1500;

    /// <summary>The cost of covering the speaker's face.</summary>
    const float SpeakerCost = 8000;

    /// <summary>The distance between the positions that are tried.</summary>
    const float GridStep = 40;

    /// <summary>The balloon's centre relative to the target's, or null before it is placed.</summary>
    Vector2? offsetFromTarget;

    public static readonly PooledTemplate<ObjectEffectBase> Template = new("ActionBalloonEffect", static parent =>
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
        offsetFromTarget = null;
        FillBalloon().Forget();
        StartRoutine(UpdatePositionRegularly());
    }

    /// <summary>Updates the position regularly, because the elements around the target can move.</summary>
    IEnumerator UpdatePositionRegularly()
    {
        while (true)
        {
            yield return new WaitSeconds(UpdateInterval);
            OnTargetValueChange(effectReferences.targetValues);
        }
    }

    async Task FillBalloon()
    {
        balloonDialogView.SetText(effectSettings.dialogueText.Get());
        FitBalloon();
        balloonDialogView.Show();
        var filled = balloonDialogView.Fill(effectSettings.characterType);
        balloonDialogView.PlayVoice().Forget();
        await filled;
        // on a page that is just opening, the speaker's portrait may appear a moment later
        await Wait.Seconds(UpdateInterval);
        if (IsDestroyed || !Object.ActiveInHierarchy)
            return;
        FitBalloon();
    }

    void FitBalloon()
    {
        speaker = balloonDialogView.ShowPortraitIfHidden(effectSettings.characterType);
        if (effectSettings.followTarget)
            balloonDialogView.FitWidth();
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        if (!effectSettings.followTarget || effectReferences.isSizeAnimation)
            return;
        var (target, half, screen) = (targetValues.rect, rectTransform.Size / 2, controller.canvas.Rect.LocalBounds);
        var free = new Box2(screen.Min + new Vector2(ScreenMargin) + half, screen.Max - new Vector2(ScreenMargin, TopBarHeight) - half);
        offsetFromTarget = FindBestPosition(target, half, free) - target.Centre;
        Object.Position = new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas,
            target.Centre + offsetFromTarget.Value + (rectTransform.Pivot - new Vector2(0.5f)) * 2 * half), 0);
    }

    /// <summary>Returns the centre of the position near the target at which the balloon hides least.</summary>
    /// <param name="half">Half of the balloon's size.</param>
    /// <param name="free">The area in which the centre may lie.</param>
    Vector2 FindBestPosition(Box2 target, Vector2 half, Box2 free)
    {
        Vector2? configured = effectSettings.transformEffect is { } wanted
            ? ObjectEffectHelper.CalculatePosition(target, wanted.offset, wanted.anchor) + (new Vector2(0.5f) - wanted.pivot) * 2 * half : null;
        // a configured position inside the target has room for the balloon, so no other one is searched for
        if (configured is { } reserved && target.Contains(reserved))
            return Vector2.Clamp(reserved, free.Min, free.Max);
        var costs = controller.coverCosts;
        costs.CollectElements(effectReferences, this);
        costs.Add(target.Grow(TargetMargin), TargetWeight);
        var (best, lowestCost) = (free.Centre, float.MaxValue);
        if (offsetFromTarget is { } before)
            Try(target.Centre + before, -MinSavedCost);
        if (lowestCost < 0)
            return best;
        if (configured is { } preferred)
            Try(preferred, -MinSavedCost);
        Try(target.Centre + new Vector2(0, target.Height / 2 + half.Y + TargetMargin));
        for (var x = target.Centre.X - MathF.Floor((target.Centre.X - free.Min.X) / GridStep) * GridStep; x <= free.Max.X; x += GridStep)
            for (var y = free.Max.Y; y >= free.Min.Y; y -= GridStep)
                Try(new(x, y));
        return best;

        void Try(Vector2 place, float bonus = 0)
        {
            var clamped = Vector2.Clamp(place, free.Min, free.Max);
            var balloon = new Box2(clamped - half, clamped + half);
            var cost = costs.GetCost(balloon) + DistanceCost * Vector2.Distance(clamped, target.Centre) + bonus + (CoversSpeaker(balloon) ? SpeakerCost : 0);
            if (cost < lowestCost)
                (best, lowestCost) = (clamped, cost);
        }
    }

    public override void AddCoveredAreas(CoverCostCalculator seen)
    {
        if (offsetFromTarget is { } way)
            seen.Add(Box2.FromSize(effectReferences.targetValues.rect.Centre + way, Vector2.Zero).Grow(rectTransform.Size / 2));
    }

    bool CoversSpeaker(in Box2 balloon) => speaker.OrNull() is { } seen && balloon.Overlaps(
        GetFaceArea(new(ToCanvas(seen.Rect.WorldBounds.Min), ToCanvas(seen.Rect.WorldBounds.Max)), isFigure: seen.Rect.Size.Y >= MinFigureHeight));

    /// <summary>Returns the area of the face, which is in the upper half of a full figure.</summary>
    static Box2 GetFaceArea(in Box2 seen, bool isFigure) =>
        isFigure ? new(seen.Min + seen.Size * new Vector2(0.25f, 0.4f), seen.Min + seen.Size * new Vector2(0.75f, 0.9f)) : seen;

    Vector2 ToCanvas(Vector2 place) =>
        (place - ObjectEffectHelper.LocalToWorldPosition(controller.canvas, Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        StopAllRoutines();
        balloonDialogView.Hide();
    }
}
