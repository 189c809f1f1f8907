namespace Vantor;

/// <summary>A bin in the dumpster's yard. When it opens, a model of its reward jumps out and floats above it.</summary>
public sealed class DumpsterBin : Component
{
    const float OpenLidAngle = -112, LidSeconds = 0.32f, RewardSize = 0.82f, RewardRiseSeconds = 0.5f, RewardHeight = 1.95f,
        RewardSinkSeconds = 0.2f, LitterSeconds = 0.45f;

    SceneObject lid = null!;

    /// <summary>The litter in front of a bin that the player has searched.</summary>
    SceneObject litter = null!;
    SceneObject? rewardModel;

    /// <summary>The point inside the bin from which the reward rises and the litter flies out.</summary>
    Vector3 pointInside;
    Vector3 moveStart;

    /// <summary>0 when the bin begins to move, 1 when it has arrived.</summary>
    float moveProgress = 1;

    /// <summary>How far the curve of the current move leads away from the straight line, in metres: positive to the front, negative to the back.</summary>
    float curveDepth;
    float moveSeconds, lidAngle;
    bool isOpen, isSetAside;

    /// <summary>Counts how often a reward was shown or removed, to recognise that this has happened while the model of another reward was loading.</summary>
    int rewardChangeCount;

    /// <summary>The position to which the bin moves, or at which it stands.</summary>
    public Vector3 TargetPosition { get; private set; }

    /// <summary>The point above the bin at which the reward floats.</summary>
    public SceneObject RewardPoint { get; private set; } = null!;

    public static DumpsterBin Build(SceneObject parent, string modelName, Vector3 position)
    {
        var root = new SceneObject(modelName, parent) { LocalPosition = position };
        var body = root.Add<ModelView>(view => view.ModelName = modelName);
        return root.Add<DumpsterBin>(bin =>
        {
            bin.lid = body.FindPart("lid")!;
            bin.TargetPosition = position;
            bin.litter = root.AddModel("yard_litter").Object;
            bin.litter.SetActive(false);

            // the reward rises from a point that is marked in the bin's model, to a point above the bin
            bin.pointInside = body.Model.FindPoint("inside")!.ToPart.Translation;
            bin.RewardPoint = new SceneObject("above", root) { LocalPosition = new(0, RewardHeight, 0.2f) };
        });
    }

    /// <summary>Opens or closes the lid with an animation.</summary>
    public void SetOpen(bool shouldOpen)
    {
        if (isOpen == shouldOpen)
            return;

        isOpen = shouldOpen;
        World.Tweens.Kill(lid);
        if (shouldOpen)
            lid.TweenValue(() => lidAngle, to: OpenLidAngle, TurnLid, LidSeconds, Ease.BackOut);
        else
            lid.TweenValue(() => lidAngle, to: 0, TurnLid, LidSeconds, Ease.QuadIn);
    }

    /// <summary>Shows litter in front of a bin that the player has searched, or removes it.</summary>
    /// <param name="isThrownOut">True if the litter flies out of the bin now. Otherwise, it already lies there.</param>
    public void ShowLitter(bool isVisible, bool isThrownOut = false)
    {
        litter.SetActive(isVisible);
        if (!isThrownOut)
            return;

        litter.LocalPosition = pointInside;
        litter.LocalScale = new(0.2f);
        litter.TweenScale(Vector3.One, LitterSeconds, Ease.QuadOut);

        // without an offset, the litter's model lies in front of the bin
        litter.TweenLocalPosition(Vector3.Zero, LitterSeconds, Ease.BackIn);
    }

    void TurnLid(float angle)
    {
        lidAngle = angle;
        lid.LocalEulerAngles = new(angle, 0, 0);
    }

    /// <summary>
    /// Moves the bin to another position. It avoids the other bins on a curve: in front of them on the way to the right, behind them on the way to the left.
    /// </summary>
    public void MoveTo(Vector3 position, float durationSeconds)
    {
        moveStart = Object.LocalPosition;
        TargetPosition = position;
        moveSeconds = durationSeconds;

        // on a longer way, the curve leads further away from the other bins, because the bin overtakes more of them
        const float minDepth = 0.55f, depthPerMetre = 0.3f;
        var metresToRight = position.X - moveStart.X;
        var depthInFront = MathF.Max(minDepth, depthPerMetre * MathF.Abs(metresToRight));

        // behind the bins, the space is limited by those that were opened and stand at the wall
        const float maxDepthBehind = 0.75f;
        var depthBehind = MathF.Min(depthInFront, maxDepthBehind);
        curveDepth = metresToRight switch
        {
            > 0 => depthInFront,
            < 0 => -depthBehind,

            // a bin that only moves to the wall or back moves straight
            _ => 0,
        };
        moveProgress = 0;
    }

    /// <summary>Moves an opened bin back to the wall, away from the bins that the player can choose, or returns it to them.</summary>
    public void SetAside(bool shouldBeAside, float durationSeconds)
    {
        if (isSetAside == shouldBeAside)
            return;

        isSetAside = shouldBeAside;
        const float metresToWall = 2.1f;
        var offset = new Vector3(0, 0, shouldBeAside ? -metresToWall : metresToWall);
        MoveTo(TargetPosition + offset, durationSeconds);
    }

    protected override void OnStep()
    {
        if (moveProgress < 1)
            UpdateMove();

        // turns the reward to both sides, but never its back to the player
        const float maxRewardAngle = 35;
        rewardModel?.LocalEulerAngles = new(0, maxRewardAngle * MathF.Sin(World.Time.AnimationSeconds * 1.5f), 0);
    }

    /// <summary>Moves the bin along its curve. It hops and sways, as if it was pushed.</summary>
    void UpdateMove()
    {
        const float maxHopHeight = 0.07f, hopRate = 9, maxSwayDegrees = 5, swayRate = 14;
        moveProgress = MathF.Min(1, moveProgress + World.Time.DeltaSeconds / moveSeconds);
        var progress = Ease.QuadInOut.GetProgress(moveProgress);
        var hopHeight = maxHopHeight * MathF.Abs(MathF.Sin(progress * hopRate));

        // half way, the bin is furthest away from the straight line
        var curveOffset = MathF.Sin(progress * MathF.PI) * curveDepth;
        Object.LocalPosition = Vector3.Lerp(moveStart, TargetPosition, progress) + new Vector3(0, hopHeight, curveOffset);

        var hasArrived = moveProgress >= 1;
        var swayDegrees = hasArrived ? 0 : maxSwayDegrees * MathF.Sin(progress * swayRate);
        Object.LocalEulerAngles = new(0, 0, swayDegrees);
    }

    /// <summary>Opens the bin and shows a model of the reward. The task ends when the model has reached its place above the bin.</summary>
    public async Task ShowReward(RewardValueDataWithString reward)
    {
        var model = GetModelName(reward);
        rewardChangeCount++;
        var changeCountBefore = rewardChangeCount;
        await PrepareModel(model);

        // meanwhile, the reward may have been removed or replaced
        var isOutdated = rewardChangeCount != changeCountBefore;
        if (IsDestroyed || isOutdated)
            return;

        SetOpen(true);
        HelperCore.TriggerAudio("yard_lid");
        SpawnReward(model);
        await Wait.Seconds(RewardRiseSeconds);
    }

    /// <summary>Builds a model on another thread, so that the game doesn't stutter when the model appears.</summary>
    static Task PrepareModel(string model) => BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes([(model, State: "")]));

    /// <summary>Lets a model of the reward rise from the bin, and grow meanwhile.</summary>
    void SpawnReward(string model)
    {
        rewardModel = new SceneObject(model, Object) { LocalPosition = pointInside, LocalScale = new(0.05f) };
        var bounds = rewardModel.Add<ModelView>(view => view.ModelName = model).Model.Bounds;
        rewardModel.TweenScale(new(RewardSize / bounds.LongestSide), RewardRiseSeconds, Ease.BackOut);
        rewardModel.TweenLocalPosition(RewardPoint.LocalPosition, RewardRiseSeconds, Ease.BackOut);
    }

    /// <summary>True while a reward floats above the bin.</summary>
    public bool HasReward => rewardModel is not null;

    /// <summary>Lets the reward above the bin sink back into it, and disappear there.</summary>
    public void SinkReward()
    {
        if (rewardModel is not { } sinkingModel)
            return;

        rewardModel = null;
        rewardChangeCount++;
        sinkingModel.TweenScale(new(0.05f), RewardSinkSeconds, Ease.QuadIn);
        sinkingModel.TweenLocalPosition(pointInside, RewardSinkSeconds, Ease.QuadIn).OnEnd = sinkingModel.Destroy;
    }

    /// <summary>Lets the reward above the bin shrink, while the icons that fly to the balance appear in its place.</summary>
    public void ReplaceRewardByIcons()
    {
        const float shrinkSeconds = 0.15f;
        if (TakeReward() is { } wonModel)
            wonModel.TweenScale(new(0.05f), shrinkSeconds, Ease.QuadIn).OnEnd = wonModel.Destroy;
    }

    /// <summary>Lets the item above the bin fly up to the bar with the player's balances, and become smaller on the way.</summary>
    public void LetItemFlyToPlayer()
    {
        if (TakeReward() is not { } wonModel)
            return;

        // the bar is at the upper edge of the picture
        const float flightSeconds = 0.6f, scaleAtEnd = 0.3f;
        var screenSize = World.Ui.ScreenSizeInPixels;
        var distanceFromCamera = World.Cameras.WorldToScreen(wonModel.Position).Z;
        var pointAtBar = World.Cameras.ScreenToWorld(screenSize * new Vector2(0.6f, 1.05f), distanceFromCamera);
        wonModel.SetParent(null);
        wonModel.TweenScale(wonModel.LocalScale * scaleAtEnd, flightSeconds, Ease.QuadIn);
        wonModel.TweenPosition(pointAtBar, flightSeconds, Ease.QuadInOut).OnEnd = wonModel.Destroy;
    }

    /// <summary>Returns the model of the reward above the bin, which the bin then no longer moves or removes. Null if there is none.</summary>
    SceneObject? TakeReward()
    {
        var takenModel = rewardModel;
        if (takenModel is null)
            return null;

        rewardModel = null;
        rewardChangeCount++;
        World.Tweens.Kill(takenModel);
        return takenModel;
    }

    /// <summary>Removes the reward that floats above the bin.</summary>
    public void RemoveReward()
    {
        rewardChangeCount++;
        rewardModel?.Destroy();
        rewardModel = null;
    }

    /// <summary>Returns the model for a reward. Rewards without a model of their own are shown as a box.</summary>
    static string GetModelName(RewardValueDataWithString reward)
    {
        var model = reward.rewardType switch
        {
            EnumType.ITEM => reward.rewardSubType!,
            EnumType.MATERIAL => $"material_{reward.rewardSubType}".ToLowerInvariant(),
            EnumType.MYSTERY_BOX => GetMysteryBoxModelName(reward.rewardSubType!),

            // energy is the only currency in the bins
            _ => "yard_energy",
        };
        return ModelLibrary.Shared.ContainsModel(model) ? model : "box_collection";
    }

    /// <summary>Returns the model of a mystery box. Its name is that of the box's icon, without the ending "_icon".</summary>
    static string GetMysteryBoxModelName(string boxId)
    {
        var box = GameData.Get<DatabaseMysteryBoxesScriptable>().GetMysteryBoxById(boxId);
        return box is null ? "mysterybox-1" : box.iconId.Replace("_icon", "");
    }
}
