using Vantor.DialogSystem;

namespace Vantor.Effects;

public class ActionBalloonObjectEffect : ObjectEffect<ActionBalloonEffectSettings>
{
    /// <summary>The distances that the speech balloon keeps from the highlighted object and from the edges of the screen, in canvas units.</summary>
    const float TargetMargin = 18, ScreenMargin = 14;

    /// <summary>The height of the bar at the top of the screen, which shows the player's money.</summary>
    const float TopBarHeight = 84;

    /// <summary>The seconds between two updates of the speech balloon's position.</summary>
    const float UpdateIntervalSeconds = 0.4f;

    /// <summary>A portrait of at least this height shows the character's body, too, and not only the face.</summary>
    const float MinFigureHeight = 200;

    /// <summary>
    /// The cost per canvas unit of distance between the speech balloon and the highlighted object. The balloon is placed where its total cost is lowest.
    /// </summary>
    const float DistanceCost = 8;

    /// <summary>Used to compare positions for the speech balloon: the cost of each square unit of the highlighted object that the balloon covers.</summary>
    const float TargetWeight = 4;

    /// <summary>
    /// The minimum improvement for which the speech balloon moves. Positions are compared by a cost, which is higher where the balloon covers other elements.
    /// </summary>
    const float MinSavedCost = 1500;

    /// <summary>Used to compare positions for the balloon: the cost of covering the speaker's face.</summary>
    const float SpeakerCost = 8000;

    /// <summary>The distance between neighbouring positions that are compared to place the balloon.</summary>
    const float GridStep = 40;

    /// <summary>The distance from the centre of the highlighted object to that of the speech balloon, or null before the balloon is placed.</summary>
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
        else if (effectSettings.transformEffect is { } configuredPlacement)
        {
            rectTransform.Pivot = configuredPlacement.pivot;
            Object.LocalEulerAngles = configuredPlacement.rotation;
        }

        offsetFromTarget = null;
        FillBalloon().Forget();
        StartRoutine(UpdatePositionRegularly());
    }

    /// <summary>Updates the speech balloon's position regularly, because the elements around it can move.</summary>
    IEnumerator UpdatePositionRegularly()
    {
        while (true)
        {
            yield return new WaitSeconds(UpdateIntervalSeconds);
            OnTargetValueChange(effectReferences.targetValues);
        }
    }

    async Task FillBalloon()
    {
        balloonDialogView.SetText(effectSettings.dialogueText.GetText());
        FitBalloon();
        balloonDialogView.Show();
        var filled = balloonDialogView.Fill(effectSettings.characterType);
        balloonDialogView.PlayVoice().Forget();
        await filled;

        // fits the balloon again after a moment, because it hides its own portrait if the page shows the speaker by then
        await Wait.Seconds(UpdateIntervalSeconds);
        if (IsDestroyed || !Object.IsActiveInHierarchy)
            return;

        FitBalloon();
    }

    void FitBalloon()
    {
        speaker = balloonDialogView.ShowPortraitIfHidden(effectSettings.characterType);
        if (effectSettings.followTarget)
            balloonDialogView.ShrinkToTextWidth();
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        if (!effectSettings.followTarget || effectReferences.isSizeAnimation)
            return;

        var target = targetValues.rect;
        var halfSize = rectTransform.Size / 2;
        var screen = controller.canvas.Rect.LocalBounds;
        var allowedArea = new Box2(screen.Min + new Vector2(ScreenMargin) + halfSize, screen.Max - new Vector2(ScreenMargin, TopBarHeight) - halfSize);
        offsetFromTarget = FindBestPosition(target, halfSize, allowedArea) - target.Centre;
        Object.Position = new(ObjectEffectHelper.LocalToWorldPosition(controller.canvas,
            target.Centre + offsetFromTarget.Value + (rectTransform.Pivot - new Vector2(0.5f)) * 2 * halfSize), 0);
    }

    /// <summary>Returns the best centre for the speech balloon: near the highlighted object, where the balloon hides as little as possible.</summary>
    /// <param name="halfSize">Half of the balloon's size.</param>
    /// <param name="allowedArea">The area in which the centre may lie.</param>
    Vector2 FindBestPosition(Box2 target, Vector2 halfSize, Box2 allowedArea)
    {
        Vector2? configured = effectSettings.transformEffect is { } placement
            ? ObjectEffectHelper.CalculatePosition(target, placement.offset, placement.anchor) + (new Vector2(0.5f) - placement.pivot) * 2 * halfSize : null;
        // if the configured position lies inside the highlighted object, use it without comparing other positions
        if (configured is { } reserved && target.Contains(reserved))
            return Vector2.Clamp(reserved, allowedArea.Min, allowedArea.Max);

        var costs = controller.coverCosts;
        costs.CollectVisibleElementsAround(effectReferences, this);
        costs.AddAvoidedArea(target.Grow(TargetMargin), TargetWeight);
        var best = allowedArea.Centre;
        var lowestCost = float.MaxValue;
        if (offsetFromTarget is { } currentOffset)
            TryPosition(target.Centre + currentOffset, -MinSavedCost);
        if (lowestCost < 0)
            return best;

        if (configured is { } preferred)
            TryPosition(preferred, -MinSavedCost);
        TryPosition(target.Centre + new Vector2(0, target.Height / 2 + halfSize.Y + TargetMargin));
        for (var x = target.Centre.X - MathF.Floor((target.Centre.X - allowedArea.Min.X) / GridStep) * GridStep; x <= allowedArea.Max.X; x += GridStep)
            for (var y = allowedArea.Max.Y; y >= allowedArea.Min.Y; y -= GridStep)
                TryPosition(new(x, y));
        return best;

        void TryPosition(Vector2 position, float bonus = 0)
        {
            var clamped = Vector2.Clamp(position, allowedArea.Min, allowedArea.Max);
            var balloon = new Box2(clamped - halfSize, clamped + halfSize);
            var cost = costs.GetOverlapCost(balloon) + DistanceCost * Vector2.Distance(clamped, target.Centre)
                + bonus + (CoversSpeaker(balloon) ? SpeakerCost : 0);
            if (cost < lowestCost)
            {
                best = clamped;
                lowestCost = cost;
            }
        }
    }

    public override void AddCoveredAreas(OverlapCostCalculator coverCosts)
    {
        if (offsetFromTarget is { } offset)
            coverCosts.AddAvoidedArea(Box2.FromSize(effectReferences.targetValues.rect.Centre + offset, Vector2.Zero).Grow(rectTransform.Size / 2));
    }

    bool CoversSpeaker(in Box2 balloon) => speaker.NullIfDestroyed() is { } portrait && balloon.Overlaps(
        GetFaceArea(new(ConvertToCanvas(portrait.Rect.WorldBounds.Min), ConvertToCanvas(portrait.Rect.WorldBounds.Max)),
            isFigure: portrait.Rect.Size.Y >= MinFigureHeight));

    /// <summary>Returns the part of a portrait that shows the face. If the portrait also shows the body, this is a part near the top.</summary>
    static Box2 GetFaceArea(in Box2 portrait, bool isFigure) =>
        isFigure ? new(portrait.Min + portrait.Size * new Vector2(0.25f, 0.4f), portrait.Min + portrait.Size * new Vector2(0.75f, 0.9f)) : portrait;

    Vector2 ConvertToCanvas(Vector2 position) =>
        (position - ObjectEffectHelper.LocalToWorldPosition(controller.canvas, Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        StopAllRoutines();
        balloonDialogView.Hide();
    }
}
