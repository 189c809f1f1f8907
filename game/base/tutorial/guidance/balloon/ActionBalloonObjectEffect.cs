using Vantor.DialogSystem;

namespace Vantor.Effects;

/// <summary>A small speech balloon beside a highlighted object. It is placed where it covers as little as possible.</summary>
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

    /// <summary>The size of the open balloon, which is enlarged in a tall window.</summary>
    Vector2 OpenSize => rectTransform.Size * TallWindowLayer.GetEnlargement(World.Ui);

    /// <summary>The speaker's portrait elsewhere on the screen, which the balloon shouldn't cover. Null if there is none.</summary>
    UICharacter? speaker;

    public override void Initialize(ObjectEffectsController controller, EffectReferences effectReferences, ActionBalloonEffectSettings effectSettings)
    {
        base.Initialize(controller, effectReferences, effectSettings);
        ApplyConfiguredPlacement();

        // forget the place of the balloon beside an earlier object
        offsetFromTarget = null;
        balloonDialogView.SetText(effectSettings.dialogueText.GetText());
        FitBalloon();
        StartRoutine(OpenBalloon());
        StartRoutine(UpdatePositionRegularly());
    }

    void ApplyConfiguredPlacement()
    {
        if (!effectSettings.followTarget)
            PlaceAsInConversation();
        else if (effectSettings.transformEffect is { } placement)
        {
            // OnTargetValueChange sets the position
            rectTransform.Pivot = placement.pivot;
            Object.LocalEulerAngles = placement.rotation;
        }
    }

    /// <summary>Moves the balloon to one of the places where the balloons of conversations appear.</summary>
    void PlaceAsInConversation()
    {
        var conversations = World.Scenes.Find<DialogControllerSystem>();
        conversations?.PlaceBalloon(rectTransform, effectSettings.balloonPosition, offset: Vector2.Zero, scale: Vector2.One);
    }

    /// <summary>Updates the speech balloon's position regularly, because the elements around it can move.</summary>
    IEnumerator UpdatePositionRegularly()
    {
        while (true)
        {
            yield return new WaitSeconds(UpdateIntervalSeconds);
            MoveToTarget();
        }
    }

    /// <summary>Opens the balloon with its text and the speaker's portrait.</summary>
    IEnumerator OpenBalloon()
    {
        var portraitLoading = balloonDialogView.Fill(effectSettings.characterType);

        // a page that has just opened may show the speaker in a moment. FitBalloon then leaves out the portrait, which would change the size of an open balloon
        yield return new WaitSeconds(UpdateIntervalSeconds);
        yield return portraitLoading;

        FitBalloon();
        MoveToTarget();
        balloonDialogView.Show();
        balloonDialogView.PlayVoice().Forget();
    }

    /// <summary>Hides the balloon's portrait if the speaker is already visible elsewhere, and fits the balloon's width to its text.</summary>
    void FitBalloon()
    {
        speaker = balloonDialogView.FindSpeakerOnScreen(effectSettings.characterType);
        balloonDialogView.SetPortraitVisible(speaker is null);
        if (effectSettings.followTarget)
            balloonDialogView.ShrinkToTextWidth();
    }

    protected override void OnTargetValueChange(TargetValues targetValues)
    {
        var isTargetBrieflyEnlarged = effectReferences.isSizeAnimation;
        if (!effectSettings.followTarget || isTargetBrieflyEnlarged)
            return;

        var target = targetValues.rect;
        var halfBalloonSize = OpenSize / 2;
        var bestPosition = FindBestPosition(target, halfBalloonSize, GetAllowedArea(halfBalloonSize));

        // the next search prefers the same offset, so that the balloon doesn't move without need
        var offset = bestPosition - target.Centre;
        offsetFromTarget = offset;
        MoveCentreTo(target.Centre + offset);
    }

    /// <summary>Returns the area of the canvas in which the balloon's centre may lie, so that the whole balloon is visible below the top bar.</summary>
    Box2 GetAllowedArea(Vector2 halfSize)
    {
        var screen = controller.canvas.Rect.LocalBounds;
        var lowerLeftCorner = screen.Min + new Vector2(ScreenMargin) + halfSize;
        var upperRightCorner = screen.Max - new Vector2(ScreenMargin, TopBarHeight) - halfSize;
        return new(lowerLeftCorner, upperRightCorner);
    }

    void MoveCentreTo(Vector2 positionOnCanvas)
    {
        // the position of an object is that of its pivot
        var fromCentreToPivot = (rectTransform.Pivot - new Vector2(0.5f)) * OpenSize;
        Object.Position = new(controller.canvas.ConvertToScreen(positionOnCanvas + fromCentreToPivot), 0);
    }

    /// <summary>Returns the best centre for the speech balloon: near the highlighted object, where the balloon hides as little as possible.</summary>
    /// <param name="halfSize">Half of the balloon's size.</param>
    /// <param name="allowedArea">The area in which the centre may lie.</param>
    Vector2 FindBestPosition(Box2 target, Vector2 halfSize, Box2 allowedArea)
    {
        // if the configured position lies inside the highlighted object, use it without comparing other positions
        var configuredPosition = GetConfiguredPosition(target, halfSize);
        if (configuredPosition is { } positionOnTarget && target.Contains(positionOnTarget))
            return Vector2.Clamp(positionOnTarget, allowedArea.Min, allowedArea.Max);

        controller.overlapCosts.CollectVisibleElementsAround(effectReferences, effectToPlace: this);
        controller.overlapCosts.AddAvoidedArea(target.Grow(TargetMargin), TargetWeight);
        return FindPositionWithLowestCost(target, halfSize, allowedArea, configuredPosition);
    }

    /// <summary>
    /// Compares positions in the whole area. The balloon's current position and the configured one are preferred, unless another one is clearly better.
    /// </summary>
    Vector2 FindPositionWithLowestCost(Box2 target, Vector2 halfSize, Box2 allowedArea, Vector2? configuredPosition)
    {
        var bestPosition = allowedArea.Centre;
        var lowestCost = float.MaxValue;
        if (offsetFromTarget is { } currentOffset)
            UseIfBetter(target.Centre + currentOffset, discount: MinSavedCost);

        // without a discount, no cost is negative, so no other position can be clearly better than the current one
        var canStay = lowestCost < 0;
        if (canStay)
            return bestPosition;

        if (configuredPosition is { } preferredPosition)
            UseIfBetter(preferredPosition, discount: MinSavedCost);

        var positionAboveTarget = target.Centre + new Vector2(0, target.Height / 2 + halfSize.Y + TargetMargin);
        UseIfBetter(positionAboveTarget);

        // one column of this grid goes through the centre of the highlighted object
        var columnsLeftOfTarget = MathF.Floor((target.Centre.X - allowedArea.Min.X) / GridStep);
        var firstColumnX = target.Centre.X - columnsLeftOfTarget * GridStep;
        for (var x = firstColumnX; x <= allowedArea.Max.X; x += GridStep)
            CompareColumn(x);

        // the edges of the screen are often the only places with enough space beside the storage list
        CompareColumn(allowedArea.Min.X);
        CompareColumn(allowedArea.Max.X);
        return bestPosition;

        void CompareColumn(float x)
        {
            for (var y = allowedArea.Max.Y; y >= allowedArea.Min.Y; y -= GridStep)
                UseIfBetter(new(x, y));
        }

        void UseIfBetter(Vector2 position, float discount = 0)
        {
            var allowedPosition = Vector2.Clamp(position, allowedArea.Min, allowedArea.Max);
            var cost = GetPositionCost(allowedPosition, halfSize, target, discount);
            if (cost < lowestCost)
            {
                bestPosition = allowedPosition;
                lowestCost = cost;
            }
        }
    }

    /// <summary>Returns the centre of the balloon at its configured position, or null if the position is chosen automatically.</summary>
    Vector2? GetConfiguredPosition(in Box2 target, Vector2 halfSize)
    {
        var placement = effectSettings.transformEffect;
        if (placement is null)
            return null;

        // the configured position is that of the balloon's pivot, not of its centre
        var pivotPosition = ObjectEffectHelper.CalculatePosition(target, placement.offset, placement.anchor);
        var balloonSize = 2 * halfSize;
        var fromPivotToCentre = (Anchor.Centre - placement.pivot) * balloonSize;
        return pivotPosition + fromPivotToCentre;
    }

    /// <summary>Returns how bad a position is for the balloon: it may cover other elements, lie far from the highlighted object, or hide the speaker.</summary>
    float GetPositionCost(Vector2 centre, Vector2 halfSize, in Box2 target, float discount)
    {
        var balloon = new Box2(centre - halfSize, centre + halfSize);
        var distanceCost = DistanceCost * Vector2.Distance(centre, target.Centre);
        var speakerCost = CoversSpeaker(balloon) ? SpeakerCost : 0;
        return controller.overlapCosts.GetOverlapCost(balloon) + distanceCost - discount + speakerCost;
    }

    public override void AddCoveredAreas(OverlapCostCalculator overlapCosts)
    {
        if (offsetFromTarget is null)
            return;

        var centre = effectReferences.targetValues.rect.Centre + offsetFromTarget.Value;
        overlapCosts.AddAvoidedArea(Box2.FromSize(centre, Vector2.Zero).Grow(OpenSize / 2));
    }

    /// <summary>Returns whether the balloon would cover the face of the speaker, whose portrait is shown elsewhere on the screen.</summary>
    bool CoversSpeaker(in Box2 balloon)
    {
        var portrait = speaker.NullIfDestroyed();
        if (portrait is null)
            return false;

        var bounds = portrait.Rect.WorldBounds;
        var portraitArea = new Box2(ConvertToCanvas(bounds.Min), ConvertToCanvas(bounds.Max));

        // a large portrait also shows the body, which the balloon may cover
        var showsBody = portrait.Rect.Size.Y >= MinFigureHeight;
        var faceArea = showsBody ? GetFaceArea(portraitArea) : portraitArea;
        return balloon.Overlaps(faceArea);
    }

    /// <summary>Returns the part of a portrait that shows the face, if the portrait also shows the body. This is the middle of its upper half.</summary>
    static Box2 GetFaceArea(in Box2 portrait)
    {
        var lowerLeftCorner = portrait.Min + portrait.Size * new Vector2(0.25f, 0.4f);
        var upperRightCorner = portrait.Min + portrait.Size * new Vector2(0.75f, 0.9f);
        return new(lowerLeftCorner, upperRightCorner);
    }

    /// <summary>Converts a position on the screen, in pixels, to the coordinates of the canvas that shows the balloon.</summary>
    Vector2 ConvertToCanvas(Vector2 position) =>
        (position - controller.canvas.ConvertToScreen(Vector2.Zero)) / controller.canvas.Object.WorldScale.X;

    public override void RemoveEffect()
    {
        base.RemoveEffect();
        StopAllRoutines();
        balloonDialogView.Hide();
    }
}
